/*
 * Learns from sample names which letter may follow each run of m_order letters, and strings new
 * names together from that. The constructor fills m_chains and m_samples once; GetNextName then
 * draws from MakeUp until a name is long enough and not yet in m_used. Samples are kept in small
 * letters, so that beginnings and middles share the same chains, and the capital is put back at
 * the end.
 */
#include "game/ships/nick_name_generator.h"

#include <algorithm>

#include "engine/base/text.h"
#include "game/core/chance.h"

static constexpr const char* NameSamples =
    "Ada, Adrian, Agnes, Alaric, Albert, Alda, Aldo, Alma, Alwin, Amaro, Amelia, Anders, Anna, Anselm, "
    "Arden, Arlo, Arne, Astrid, Aurel, Balder, Baldwin, Barnaby, Bastian, Beata, Benno, Berta, Bertram, "
    "Bjarne, Blanca, Boris, Branwen, Brenna, Bruno, Calder, Camilla, Carla, Carmen, Caspar, Catrin, Cedric, "
    "Celia, Clara, Claudio, Conrad, Corin, Cornel, Dagmar, Damian, Dario, Delia, Desmond, Diego, Doran, "
    "Dorian, Edda, Edgar, Edmund, Edwin, Egon, Eldric, Elena, Elgar, Elias, Elmar, Elsa, Elvira, Emma, Enno, "
    "Erland, Ernesto, Erwin, Esteban, Fabian, Falk, Felix, Fenna, Fergus, Fidel, Fiona, Flora, Florian, "
    "Freya, Frida, Galen, Gerda, Gideon, Gilbert, Gisela, Gorman, Greta, Gudrun, Gunnar, Gustav, Hagen, "
    "Halvard, Hanna, Harald, Hector, Hedda, Helena, Helmar, Henrik, Hilda, Holger, Horatio, Hugo, Ida, Igor, "
    "Ilaria, Imelda, Inga, Ingmar, Irina, Isidor, Isolde, Ivar, Jago, Janek, Jasper, Joana, Jonas, Jorina, "
    "Julius, Juno, Kasimir, Kilian, Korbin, Lamar, Lambert, Lara, Leander, Lena, Leopold, Liana, Linus, "
    "Lorena, Lorenzo, Lothar, Lucian, Ludmila, Magnus, Malte, Manfred, Marcel, Marek, Margot, Marina, "
    "Marlon, Martin, Matilda, Maurin, Melina, Merle, Milan, Milena, Mirko, Mona, Morgan, Morten, Nadia, "
    "Nestor, Nora, Norbert, Odilia, Olaf, Oleander, Olga, Oliver, Orlando, Oscar, Osmund, Ottilie, Paloma, "
    "Pascal, Paula, Pedro, Perdita, Peregrin, Petra, Quentin, Ragna, Raimund, Randolf, Renata, Roderick, "
    "Roland, Rosalind, Rowena, Rufus, Rupert, Sabina, Salvador, Samson, Selma, Severin, Sigrid, Silvan, "
    "Simona, Sofia, Stellan, Sven, Tamara, Theodora, Thorald, Tilda, Tobias, Torsten, Urban, Valentin, Vera, "
    "Vincent, Viola, Waldemar, Wanda, Wendelin, Xaver, Yolanda, Yorick, Zacharias, Zelda";

// With three letters choosing the next, names such as Ada and Ida teach it nothing and are passed
// over.
NickNameGenerator NickNameGenerator::CreateDefault() { return NickNameGenerator({NameSamples}, 3, 4); }

// Raised to 1 while still signed; a negative number would turn into a huge size.
NickNameGenerator::NickNameGenerator(const List<std::string>& sampleNames, int order, int minLength)
    : m_order(std::max(order, 1)), m_minLength(std::max(minLength, 1)) {
  for (const std::string& names : sampleNames)
    for (const std::string& name : Split(names, ',')) {
      std::string sample = ToLower(Trim(name));
      // Needs at least one letter after the first m_order. MakeUp relies on this too when it cuts
      // a beginning from a sample.
      if (sample.size() <= m_order) continue;
      // From "martin", by threes: "mar" gives t, "art" gives i, "rti" gives n. Repeated followers
      // are kept, so a frequent one is drawn more often.
      for (size_t i = 0; i + m_order < sample.size(); ++i)
        m_chains[sample.substr(i, m_order)].push_back(sample[i + m_order]);
      m_samples.push_back(std::move(sample));
    }
}

std::string NickNameGenerator::GetNextName() {
  constexpr int tries = 1000;
  std::string name;
  for (int i = 0; i < tries; ++i) {
    name = MakeUp();
    // Length is tested first, so names that are too short do not get into m_used.
    if (name.size() >= m_minLength && m_used.insert(name).second) return name;
  }
  // After 1000 failures all names are free again and the last attempt is handed out as it is:
  // perhaps a repeat, too short, or empty if there are no samples. It is not noted as used.
  Reset();
  return name;
}

// As long as one that it knows, or shorter, when its last letters only ever end a name.
std::string NickNameGenerator::MakeUp() const {
  if (m_samples.empty()) return {};
  const std::string& sample = m_samples[Chance::servers.Range(0, m_samples.Count())];
  std::string name = sample.substr(0, m_order);
  while (name.size() < sample.size()) {
    auto followers = m_chains.find(name.substr(name.size() - m_order));
    // Begun from "martin", it may go "mar", "mari", "mario" and stop at five letters, as no sample
    // goes on after "rio".
    if (followers == m_chains.end()) break;
    name += followers->second[Chance::servers.Range(0, static_cast<int>(followers->second.size()))];
  }
  return ToUpper(name.substr(0, 1)) + name.substr(1);
}
