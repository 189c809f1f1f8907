using System.Text.Json.Nodes;
using static Vantor.SignOnController;

namespace Tests.Game.App;

/// <summary>Tests that players get their own city back after files were lost, and that the game never creates a new player without asking.</summary>
public sealed class SignOnTests : DataFolderTest
{
    const string GuestFiles = "identity.json identity.json.copy", SaveFile = "vantor4_v2.sv";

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
    public void Start_after_losing_files_restores_the_player_or_reports_an_error(SignOnType type, string lostFiles, string expectedError)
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
    public void New_player_keeps_device_settings_but_not_the_previous_map_data()
    {
        StartAndClose(SignOnType.ANONYMOUS);
        var (settings, map) = ReadLocalSave();
        settings["enabledMusic"] = false;
        map["mapGameplayPinsSaveData"] = new JsonArray(new JsonObject { ["pinId"] = "Hidden_1", ["durationTime"] = "2020-01-01T00:00:00Z" });
        EditFile(SaveFile, saved => saved["json"] = settings.Root.ToJsonString());
        EditFile("preferences.json", static preferences => preferences["fist_time_enter"] = "1");
        Assert.Equal((false, 1), StartAndReadLocalSave());

        DeleteGuestFiles();
        Assert.Equal((false, 0), StartAndReadLocalSave());

        // a player with an older city isn't shown all pins of the map as new
        DeleteGuestFiles();
        Assert.InRange(StartAndReadLocalSave(SamplePlayerProgress.Middle).MapPinCount, 10, int.MaxValue);
    }

    void DeleteGuestFiles() => Array.ForEach(GuestFiles.Split(' '), name => File.Delete(Path.Combine(DataFolderPath, name)));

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
