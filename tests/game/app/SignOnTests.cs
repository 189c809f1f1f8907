using System.Text.Json.Nodes;
using static Vantor.SignOnController;

namespace Tests.Game.App;

/// <summary>Tests that players get their own city back after files were lost, and that the game never creates a new player without asking.</summary>
public sealed class SignOnTests : DataFolderTest
{
    /// <summary>The files that identify a player without an account.</summary>
    const string GuestFiles = "identity.json identity.json.copy";
    const string SaveFile = "vantor4_v2.sv";
    const string NoError = "", UnknownPlayerError = "unknown player";

    /// <summary>
    /// The files to delete for each way to sign in, with the message that must appear. Only the first two cases run unless LONG_CHECK is set.
    /// </summary>
    public static TheoryData<SignOnType, string, string> LostFiles => [.. new TheoryData<SignOnType, string, string>
    {
        { SignOnType.GOOGLE_PLAY, "account preferences.json", NoError },
        { SignOnType.ANONYMOUS, GuestFiles, UnknownPlayerError },
        { SignOnType.GOOGLE_PLAY, "account", NoError },
        { SignOnType.GOOGLE_PLAY, GuestFiles, NoError },
        { SignOnType.ANONYMOUS, "preferences.json", NoError },
        { SignOnType.ANONYMOUS, "server", UnknownPlayerError },
    }.Take(Environment.GetEnvironmentVariable("LONG_CHECK") is null ? 2 : 6)];

    [Theory]
    [MemberData(nameof(LostFiles))]
    public void Start_after_losing_files_restores_the_player_or_reports_an_error(SignOnType type, string lostFiles, string expectedError)
    {
        var playerId = StartAndClose(newPlayerSignOn: type).PlayerId;
        Assert.NotEmpty(playerId);
        var credentialFiles = ReadCredentialFiles();

        DeleteFiles(lostFiles);
        if (expectedError == NoError)
        {
            AssertStartFindsPlayer(playerId, credentialFiles);
            return;
        }

        AssertStartReportsError(expectedError);
        AssertOnlyLostFilesHaveChanged(credentialFiles, lostFiles);

        // the player can begin a new game instead
        var newPlayerId = StartAndClose(newPlayerSignOn: type).PlayerId;
        Assert.NotEqual(playerId, newPlayerId);

        if (lostFiles == "server")
            AssertNewServerRefusesOldPlayer(credentialFiles);
    }

    /// <summary>Returns the content of the files with which the player signs in. The key is the path of the file.</summary>
    Dictionary<string, string> ReadCredentialFiles() =>
        Directory.GetFiles(DataFolderPath).Where(IsCredentialFile).ToDictionary(static file => file, File.ReadAllText);

    void AssertStartFindsPlayer(string playerId, Dictionary<string, string> credentialFiles)
    {
        Assert.Equal(new StartResult(playerId, ShownProblem: ""), StartAndClose());
        AssertFilesHaveContent(credentialFiles);
    }

    void AssertStartReportsError(string error) => Assert.Equal(new StartResult(PlayerId: "", ShownProblem: error), StartAndClose());

    /// <summary>Puts the files of a player back whose server was lost. The new server doesn't know this player.</summary>
    void AssertNewServerRefusesOldPlayer(Dictionary<string, string> credentialFiles)
    {
        foreach (var (file, content) in credentialFiles)
            File.WriteAllText(file, content);
        AssertStartReportsError(UnknownPlayerError);
        AssertFilesHaveContent(credentialFiles);
    }

    /// <param name="names">The names of files in the data folder, separated by spaces, or "server" for the folder of the game server.</param>
    void DeleteFiles(string names)
    {
        foreach (var name in names.Split(' '))
            if (name == "server")
                Directory.Delete(Path.Combine(DataFolderPath, name), recursive: true);
            else
                File.Delete(Path.Combine(DataFolderPath, name));
    }

    static void AssertFilesHaveContent(Dictionary<string, string> contentByFile) =>
        Assert.All(contentByFile, static expected => Assert.Equal(expected.Value, File.ReadAllText(expected.Key)));

    static void AssertOnlyLostFilesHaveChanged(Dictionary<string, string> contentByFile, string lostFiles)
    {
        foreach (var (file, content) in contentByFile)
        {
            var isLost = lostFiles.Contains(Path.GetFileName(file));
            var isUnchanged = File.Exists(file) && File.ReadAllText(file) == content;
            Assert.Equal(!isLost, isUnchanged);
        }
    }

    [Fact]
    public void New_player_keeps_device_settings_but_not_the_previous_map_data()
    {
        // the first player switches the music off, and has one pin on the map
        StartAndClose(newPlayerSignOn: SignOnType.ANONYMOUS);
        SaveDisabledMusicAndOneMapPin();
        var saveOfFirstPlayer = StartAndReadLocalSave();
        Assert.False(saveOfFirstPlayer.IsMusicEnabled);
        Assert.Equal(1, saveOfFirstPlayer.MapPinCount);

        // when the files that identify this player are lost, the game creates a second player, who must keep the settings only
        DeleteFiles(GuestFiles);
        var saveOfSecondPlayer = StartAndReadLocalSave();
        Assert.False(saveOfSecondPlayer.IsMusicEnabled);
        Assert.Equal(0, saveOfSecondPlayer.MapPinCount);

        // a third player begins with an older city, whose pins must be saved, so that the map doesn't show them as new
        DeleteFiles(GuestFiles);
        var saveOfThirdPlayer = StartAndReadLocalSave(SamplePlayerProgress.Middle);
        Assert.InRange(saveOfThirdPlayer.MapPinCount, 10, int.MaxValue);
    }

    /// <summary>Changes the files on this device as if the player had switched the music off, and had seen one pin on the map.</summary>
    void SaveDisabledMusicAndOneMapPin()
    {
        var (settings, map) = ReadLocalSave();
        settings["enabledMusic"] = false;
        map["mapGameplayPinsSaveData"] = new JsonArray(new JsonObject { ["pinId"] = "Hidden_1", ["durationTime"] = "2020-01-01T00:00:00Z" });

        // the settings and the map are parts of the same JSON text
        var changedSave = settings.Root.ToJsonString();
        EditFile(SaveFile, saved => saved["json"] = changedSave);

        // this preference says that the player has already been in the city on this device
        EditFile("preferences.json", static preferences => preferences["fist_time_enter"] = "1");
    }

    void EditFile(string name, Action<JsonNode> edit)
    {
        var content = ReadFile(name);
        edit(content);
        File.WriteAllText(Path.Combine(DataFolderPath, name), content.ToJsonString());
    }

    JsonNode ReadFile(string name) => JsonNode.Parse(File.ReadAllText(Path.Combine(DataFolderPath, name)))!;

    (JsonNode Settings, JsonNode Map) ReadLocalSave()
    {
        var saved = JsonNode.Parse(ReadFile(SaveFile)["json"]!.GetValue<string>())!;
        return (saved["playerConfigs"]!, saved["mapGameplayPinsData"]!);
    }

    /// <summary>Starts and closes the game, and returns what it has saved on this device.</summary>
    (bool IsMusicEnabled, int MapPinCount) StartAndReadLocalSave(SamplePlayerProgress progress = SamplePlayerProgress.New)
    {
        StartAndClose(SignOnType.ANONYMOUS, progress);
        var (settings, map) = ReadLocalSave();
        return (settings["enabledMusic"]!.GetValue<bool>(), map["mapGameplayPinsSaveData"]!.AsArray().Count);
    }

    [Fact]
    public void Sample_player_with_progress_starts_without_a_sign_in_question() =>
        Assert.Equal("", StartAndClose(progress: SamplePlayerProgress.Middle).ShownProblem);

    static bool IsCredentialFile(string file) => Path.GetFileName(file) is "account" or "identity.json" or "identity.json.copy";
}
