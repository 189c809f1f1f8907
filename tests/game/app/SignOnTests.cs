using static Vantor.SignOnController;

namespace Tests.Game.App;

/// <summary>Tests that players get their own city back after files were lost, and that the game never creates a new player without asking.</summary>
public sealed class SignOnTests : DataFolderTest
{
    const string GuestFiles = "identity.json identity.json.copy";

    /// <summary>
    /// The files to delete for each way to sign in, with the message that must appear. Only the first two cases run unless LONG_CHECK is set.
    /// </summary>
    public static TheoryData<SignOnType, string, string> LostFiles => [.. new TheoryData<SignOnType, string, string>
    {
        { SignOnType.GOOGLE_PLAY, "account preferences.json", "" },
        { SignOnType.ANONYMOUS, GuestFiles, "unknown player" },
        { SignOnType.GOOGLE_PLAY, "account", "" },
        { SignOnType.GOOGLE_PLAY, GuestFiles, "" },
        { SignOnType.ANONYMOUS, "preferences.json", "" },
        { SignOnType.ANONYMOUS, "server", "unknown player" },
    }.Take(Environment.GetEnvironmentVariable("LONG_CHECK") is null ? 2 : 6)];

    [Theory]
    [MemberData(nameof(LostFiles))]
    public void A_player_comes_back_or_is_asked(SignOnType type, string lostFiles, string expectedError)
    {
        var player = StartAndClose(type).PlayerId;
        Assert.NotEmpty(player);
        var before = Directory.GetFiles(DataFolderPath).Where(IsCredentialFile).ToDictionary(static file => file, File.ReadAllText);
        foreach (var name in lostFiles.Split(' '))
            if (name == "server")
                Directory.Delete(Path.Combine(DataFolderPath, name), recursive: true);
            else
                File.Delete(Path.Combine(DataFolderPath, name));

        Assert.Equal(new StartResult(expectedError.Length == 0 ? player : "", expectedError), StartAndClose());
        // after a successful start, the lost files are restored; otherwise they stay lost, and the other files are unchanged
        foreach (var (file, text) in before)
            if (expectedError.Length == 0)
                Assert.Equal(text, File.ReadAllText(file));
            else
                Assert.Equal(!lostFiles.Contains(Path.GetFileName(file)), File.Exists(file) && File.ReadAllText(file) == text);
        if (expectedError.Length == 0)
            return;
        Assert.NotEqual(player, StartAndClose(type).PlayerId);
        if (lostFiles != "server")
            return;
        // restores the old files, which belong to a player that the new server doesn't know
        foreach (var (file, text) in before)
            File.WriteAllText(file, text);
        Assert.Equal(new StartResult("", expectedError), StartAndClose());
        Assert.All(before, static proof => Assert.Equal(proof.Value, File.ReadAllText(proof.Key)));
    }

    [Fact]
    public void Whoever_is_prepared_for_a_later_game_has_signed_in_long_ago() =>
        Assert.Equal("", StartAndClose(progress: SamplePlayerProgress.Middle).ShownProblem);

    static bool IsCredentialFile(string file) => Path.GetFileName(file) is "account" or "identity.json" or "identity.json.copy";
}
