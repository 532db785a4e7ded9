/*
 * Draws the page on which a payment is made or declined, and turns the pressed button into the
 * payment's new status. Draw shows the two buttons while the payment is pending and the outcome
 * afterwards. The form, Press and Take have to agree on the same few words.
 */
#include "tools/payment_server/payment_page.h"

#include "engine/base/text.h"

namespace {

constexpr const char* Sheet = R"(<!DOCTYPE html>
<html lang="en"><head><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>{0}</title>
<style>
body { margin: 0; min-height: 100vh; display: grid; place-items: center; background: #16323c; font: 1.2rem/1.5 Georgia, serif; }
main { max-width: 24rem; margin: 1rem; padding: 2rem; text-align: center; color: #3b2a1a; background: #f2e3c2;
       border: .4rem double #8a6234; border-radius: .6rem; }
h1 { margin: 0; font-size: 1.7rem; }
form { display: grid; gap: .7rem; }
button { padding: .8rem; font: inherit; color: #3b2a1a; background: none; border: 2px solid #8a6234; border-radius: .4rem; cursor: pointer; }
button:first-child { color: #fff; background: #2f6b3a; border-color: #2f6b3a; }
button:hover, button:focus { outline: 3px solid #d9a441; }
</style></head><body><main><h1>{0}</h1>{1}</main></body></html>
)";

// The form names no address, so the browser posts to the page it is on, and the answer comes back
// under the same payment. The button values are the words that Press spells out, while {1} and {2}
// are only the labels.
constexpr const char* Question =
    R"(<p><b>{0} ₽</b></p><p>This till is made of wood: it takes no real money.</p>
<form method="post"><button name="answer" value="pay">{1}</button><button name="answer" value="leave">{2}</button></form>)";

std::string Fill(std::string text, std::initializer_list<std::string> values) {
  int number = 0;
  // The first value fills {0}, the next {1}, and so on.
  for (const std::string& value : values) text = FillPlaceholder(std::move(text), number++, value);
  return text;
}

}  // namespace

std::string PaymentPage::Draw(const PaymentBook::Payment& payment, const std::string& name,
                              const std::string& price) {
  // The question is filled before it goes into the sheet: put in unfilled, its own {0} would stay,
  // since the sheet's turn for {0} is over by then.
  if (payment.status == "PENDING") return Fill(Sheet, {name, Fill(Question, {price, Pay, Leave})});
  return Fill(Sheet, {name, payment.status == "SUCCESS"
                                ? "<p>Paid. Go back to the game: your goods are on their way.</p>"
                                : "<p>Nothing was paid, and nothing is owed. It stays in the shop.</p>"});
}

std::string PaymentPage::Unknown() {
  return Fill(Sheet, {"Nobody here", "<p>There is no such payment.</p>"});
}

std::string PaymentPage::Press(const std::string& button) {
  return button == Pay ? "answer=pay" : "answer=leave";
}

void PaymentPage::Take(PaymentBook::Payment& payment, const std::string& body) {
  // A closed payment keeps its outcome, even if the form is sent again. While it is pending, a
  // body that is neither answer, such as the empty one of a first visit, changes nothing.
  if (payment.status != "PENDING") return;
  if (body == Press(Pay)) payment.status = "SUCCESS";
  if (body == Press(Leave)) payment.status = "CANCELED";
}
