namespace Tests.Game.App;

public sealed class FolderTimeTests : FolderTest
{
    [Fact]
    public void Days_that_have_passed_for_a_player_never_come_back()
    {
        var now = new DateTime(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);
        Assert.Equal(TimeSpan.Zero, FolderTime.Move(Folder, 0, "", now));
        Assert.Equal(TimeSpan.FromDays(3.5), FolderTime.Move(Folder, 3.5, "", now));
        Assert.Equal(TimeSpan.FromDays(3.5), FolderTime.Move(Folder, 0, "", now.AddDays(1)));
        Assert.Equal(TimeSpan.FromDays(5.5), FolderTime.Move(Folder, 0, "Tue 00:00", now));
        Assert.Null(FolderTime.Move(Folder, 0, "2030-05-02 12:00", now));
        Assert.Equal(TimeSpan.FromDays(5.5), FolderTime.Move(Folder, 0, "", now));
    }
}
