#include "engine/files/FolderLock.h"

#include <gtest/gtest.h>

#include "engine/files/Files.h"

TEST(FolderLocks, GiveAFolderToOneAtATime) {
    const std::string folder = Files::TemporaryFolder() + "/one", other = Files::TemporaryFolder() + "/other";
    Files::MakeFolder(folder);
    Files::MakeFolder(other);
    {
        const FolderLock first(folder), elsewhere(other);
        EXPECT_FALSE(first.IsTaken() || elsewhere.IsTaken());
        EXPECT_TRUE(FolderLock(folder).IsTaken());
        EXPECT_TRUE(FolderLock(folder).IsTaken()) << "asking doesn't end the other's lock";
    }
    EXPECT_FALSE(FolderLock(folder).IsTaken());
    EXPECT_FALSE(FolderLock("/no/such/folder").IsTaken());
}
