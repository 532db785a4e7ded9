/*
 * Runs at most one child process per object, in a session of its own and with input and output
 * going nowhere. The process number is the whole state: 0 means there is none to ask about or to
 * end. A child that ends by itself stays unreaped until End, so its number cannot pass to a
 * stranger meanwhile.
 */
#include "engine/app/background_program.h"

#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <string.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/error.h"

void BackgroundProgram::Start(const std::string& name, const std::vector<std::string>& arguments) {
  End();
  std::string path = std::filesystem::read_symlink("/proc/self/exe").replace_filename(name);
  std::vector<char*> words{path.data()};
  for (const std::string& argument : arguments) words.push_back(const_cast<char*>(argument.c_str()));
  words.push_back(nullptr);

  // Whoever waits for the end of our output, or closes our terminal, must not meet it there.
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  for (int file : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO})
    posix_spawn_file_actions_addopen(&files, file, "/dev/null", O_RDWR, 0);
  posix_spawnattr_t attributes;
  posix_spawnattr_init(&attributes);
  posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);

  int error = posix_spawn(&process, path.c_str(), &files, &attributes, words.data(), environ);
  posix_spawnattr_destroy(&attributes);
  posix_spawn_file_actions_destroy(&files);
  if (error == 0) return;
  // After a failure the number may be anything, and End would send its signal there.
  process = 0;
  throw IoError(path + " cannot be started: " + strerror(error));
}

bool BackgroundProgram::IsRunning() const {
  // WNOWAIT leaves an ended child for the waitpid in End; si_pid stays 0 while it still runs.
  siginfo_t end{};
  return process != 0 && waitid(P_PID, static_cast<id_t>(process), &end, WEXITED | WNOHANG | WNOWAIT) == 0 &&
         end.si_pid == 0;
}

void BackgroundProgram::End() {
  if (process == 0) return;
  kill(process, SIGTERM);
  waitpid(process, nullptr, 0);
  process = 0;
}
