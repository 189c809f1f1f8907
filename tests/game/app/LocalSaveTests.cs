using System.Text.Json.Nodes;

namespace Tests.Game.App;

public sealed class LocalSaveTests : WorldTest
{
    const string saveFileName = "vantor4_v2.sv";

    readonly string folder = Directory.CreateTempSubdirectory("save-").FullName;
    readonly List<string> reportedSections = [];

    public LocalSaveTests()
    {
        DataFolder.FolderPath = folder;
        Log.MessageWritten += RecordReport;
    }

    public override void Dispose()
    {
        Log.MessageWritten -= RecordReport;
        base.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    void RecordReport(LogLevel level, string text, Exception? failure)
    {
        if (failure is not LocalSaveException)
            return;

        // empty if the whole save is invalid
        var invalidSection = failure.Data["key"] as string;
        reportedSections.Add(string.IsNullOrEmpty(invalidSection) ? "whole" : invalidSection);
    }

    static GameReviewData Review => GameData.Get<RuntimeGameReviewScriptable>().Data;

    /// <summary>Values about the items in workshops, which are saved for later analytics events.</summary>
    static SlotsMetadata ItemValues => GameData.Get<RuntimeSlotsMetadata>().Data;

    /// <param name="json">The content of the save. "playerConfigs" and "gameReviewData" are two of its sections.</param>
    /// <param name="expectedReviewLevel">The value in the section "gameReviewData", which is 1 without a save.</param>
    /// <param name="expectedReport">The invalid section that is reported, or "whole" for a text that is no valid JSON.</param>
    /// <param name="isReadable">False if no section can be read.</param>
    [Theory]
    [InlineData("{}", "", 1, "", true)]
    [InlineData("""{"playerConfigs":{"languageCode":"de"},"gameReviewData":{"latestGameReviewLevel":7}}""", "de", 7, "", true)]
    [InlineData("""{"playerConfigs":5,"gameReviewData":{"latestGameReviewLevel":7}}""", "", 7, "playerConfigs", true)]
    [InlineData("""{"playerConfigs":null,"gameReviewData":{"latestGameReviewLevel":7}}""", "", 7, "", true)]
    [InlineData("""{"playerConfigs":{"langu""", "", 1, "whole", false)]
    [InlineData("[]", "", 1, "", false)]
    public void Invalid_section_of_the_local_save_does_not_affect_other_sections(string json,
        string expectedLanguage, int expectedReviewLevel, string expectedReport, bool isReadable)
    {
        // this value of the running game must not survive, because the save replaces all values
        GameData.PlayerConfigs.languageCode = "fr";

        Assert.Equal(isReadable, new LocalSaveContainer().ReadJson(json));
        Assert.Equal(expectedLanguage, GameData.PlayerConfigs.languageCode);
        Assert.Equal(expectedReviewLevel, Review.latestGameReviewLevel);
        Assert.Equal(expectedReport, string.Join(' ', reportedSections));
    }

    [Fact]
    public void Local_save_restores_the_written_values()
    {
        // changes one value in each of three sections
        GameData.PlayerConfigs.enabledMusic = false;
        Review.latestGameReviewLevel = 12;
        ItemValues.SetMetadata(GameFeature.COLLEGE, playerItemId: "item", MetadataInfo.HURRY_UP, value: "gems");
        var savedText = new LocalSaveContainer().WriteJson();

        // an empty save resets all values
        new LocalSaveContainer().ReadJson("");
        Assert.True(GameData.PlayerConfigs.enabledMusic);

        // the saved text restores them
        Assert.True(new LocalSaveContainer().ReadJson(savedText));
        Assert.False(GameData.PlayerConfigs.enabledMusic);
        Assert.Equal(12, Review.latestGameReviewLevel);
        Assert.Equal("gems", ItemValues.GetMetadata(GameFeature.COLLEGE, playerItemId: "item", MetadataInfo.HURRY_UP));
    }

    /// <summary>Saves in an endless loop. The test runs this in a second process and kills it.</summary>
    internal static void WriteUntilKilled(string folder)
    {
        using var world = new World();
        DataFolder.FolderPath = folder;
        var save = new SceneObject("save").Add<SaveGameController>(save =>
        {
            save.initializationState = new("save");
            save.initializationState.Data.hasCompletedInitialization = true;
        });
        for (var round = 1; ; round++)
        {
            // a long text of one repeated letter, in which a mixture of two saves would be noticed
            GameData.PlayerConfigs.languageCode = new string((char)('a' + round % 26), 100_000);
            save.Save();

            // tells the test that the first save exists
            if (round == 1)
                Console.WriteLine("written");
        }
    }

    [Fact]
    public void A_killed_game_leaves_the_old_save_or_the_new_one()
    {
        for (var round = 0; round < ProcessKiller.RepetitionCount; round++)
        {
            // kills the process at different moments, up to 27 milliseconds after its first save
            var milliseconds = round % 10 * 3;
            ProcessKiller.KillWhileWriting("save", folder, milliseconds);

            // each save contains a long text of one repeated letter, so different letters would be a mixture of two saves
            Assert.Single(ReadSavedLanguageCode().Distinct());
        }
    }

    /// <summary>Returns the text in the save that <see cref="WriteUntilKilled"/> writes instead of a language.</summary>
    string ReadSavedLanguageCode()
    {
        // the save file contains the saved data as a JSON text inside of JSON
        var saveFile = JsonNode.Parse(File.ReadAllText(Path.Combine(folder, saveFileName)))!;
        var savedData = JsonNode.Parse(saveFile["json"]!.GetValue<string>())!;
        return savedData["playerConfigs"]!["languageCode"]!.GetValue<string>();
    }
}
