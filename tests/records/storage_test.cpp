#include "storage.h"

#include <poll.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <QDir>
#include <QFile>
#include <QTemporaryDir>
#include <csignal>

#include "game_test.h"

// Each version says its number, fills some pages with it and ends with a mark, so that a half or a mixture shows.
QByteArray Version(int number) {
  const QByteArray name = QByteArray::number(number).rightJustified(8, '0');
  return name.repeated(2000) + "end";
}

int NumberOf(const QByteArray& content) {
  const int number = content.left(8).toInt();
  if (content != Version(number)) throw std::runtime_error("this is no version");
  return number;
}

class StorageTest : public GameTest {
 protected:
  int Stored() {
    int number = -1;
    storage->Read("save", [&](const QByteArray& content) { number = NumberOf(content); });
    return number;
  }
  void Damage(const QString& file, const QByteArray& content) {
    QFile opened(storage->Folder() + "/" + file);
    ASSERT_TRUE(opened.open(QFile::WriteOnly));
    opened.write(content);
  }
  void ExpectWarning(const QString& file) {
    const QString path = storage->Folder() + "/" + file;
    expectedErrors.push_back(("Storage: " + path + " is damaged and set aside: this is no version").toStdString());
  }

  // What happens to another process doesn't happen to the test.
  template <class Deed> static pid_t Start(Deed deed) {
    const pid_t process = fork();
    if (process == 0) {
      deed();
      _exit(0);
    }
    return process;
  }

  QTemporaryDir folder;
};

TEST_F(StorageTest, KeepsTheLastGoodCopy) {
  EXPECT_EQ(Stored(), -1);
  storage->Write("save", Version(1));
  storage->Write("save", Version(2));
  Damage("save", Version(2).chopped(1));
  EXPECT_EQ(Stored(), 2);
  EXPECT_TRUE(QFile::exists(storage->Folder() + "/save.damaged"));
  ExpectWarning("save");
  storage->Write("save", Version(3));
  EXPECT_EQ(Stored(), 3);
  Damage("save", "");
  Damage("save.copy", "?");
  EXPECT_EQ(Stored(), -1);
  ExpectWarning("save.copy");
  game.log.lines.back().times = 1;
}

TEST_F(StorageTest, HasTheOldOrTheNewWhenKilledAtAnyMoment) {
  int pipes[2];
  ASSERT_EQ(pipe(pipes), 0);
  storage->Write("save", Version(0));
  int before = 0;
  for (int round = 0; round < 200; ++round) {
    const pid_t writer = Start([&] {
      for (int number = before + 1;; ++number) {
        storage->Write("save", Version(number));
        if (write(pipes[1], &number, sizeof number) < 0) return;
      }
    });
    usleep(game.random.Range(0, 8000));
    kill(writer, SIGKILL);
    waitpid(writer, nullptr, 0);
    int told = before;
    for (char end = 0; write(pipes[1], &end, 0) == 0;) {
      pollfd ready{pipes[0], POLLIN, 0};
      if (poll(&ready, 1, 0) <= 0) break;
      ASSERT_EQ(read(pipes[0], &told, sizeof told), ssize_t(sizeof told));
    }
    const int stored = Stored();
    ASSERT_TRUE(stored == told || stored == told + 1) << stored << " after " << told;
    before = stored;
  }
  EXPECT_GT(before, 50);
}

// A limit on the size of files stops a write at any byte, as a full disk does.
TEST_F(StorageTest, KeepsTheOldWhenTheDiskIsFull) {
  const QByteArray content = "a new and longer one";
  storage->Write("save", "the old one");
  for (int space = 0; space < content.size(); ++space) {
    const pid_t writer = Start([&] {
      signal(SIGXFSZ, SIG_IGN);
      const rlimit limit{rlim_t(space), rlim_t(space)};
      setrlimit(RLIMIT_FSIZE, &limit);
      try {
        storage->Write("save", content);
      } catch (const std::system_error& error) {
        _exit(error.code().value() == EFBIG ? 7 : 8);
      }
    });
    int result = 0;
    waitpid(writer, &result, 0);
    ASSERT_EQ(WEXITSTATUS(result), 7) << space;
    QByteArray stored;
    storage->Read("save", [&](const QByteArray& found) { stored = found; });
    ASSERT_EQ(stored, "the old one") << space;
    ASSERT_FALSE(QFile::exists(storage->Folder() + "/save.new")) << space;
  }
}

TEST_F(StorageTest, ASecondProgramHasAFolderOfItsOwn) {
  const QString path = folder.filePath("game");
  storage->Open(path);
  storage->Write("save", Version(1));
  {
    Game other;
    const Playing playing(other);
    storage->Open(path);
    EXPECT_EQ(storage->Folder(), path + "-2");
    EXPECT_EQ(Stored(), -1);
    storage->Write("save", Version(2));
  }
  EXPECT_EQ(Stored(), 1);
  Game third;
  const Playing playing(third);
  storage->Open(path);
  EXPECT_EQ(Stored(), 2);
}
