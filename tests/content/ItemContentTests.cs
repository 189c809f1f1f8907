using System.Text.Json.Nodes;
using Engine;
using Vantor;

namespace Tests.Content;

/// <summary>Holds together what stands in different files: settings, texts and models of everything that players find.</summary>
public sealed class ItemContentTests : IDisposable
{
    static readonly string content = Path.GetDirectoryName(ContentFolder.Find("models"))!;
    static readonly SettingsFolder settings = new(Path.Combine(content, "settings"));
    static readonly JsonArray items = Read("ItemsConfig").AsArray();
    static readonly Dictionary<string, Dictionary<string, JsonObject>> texts = Directory.GetDirectories(Path.Combine(content, "texts")).ToDictionary(
        static language => Path.GetFileName(language),
        static language => Directory.GetFiles(language, "*.json").ToDictionary(static file => Path.GetFileNameWithoutExtension(file), static file => JsonNode.Parse(File.ReadAllText(file))!.AsObject()));

    readonly ModelLibrary models = new(Path.Combine(content, "models"));
    readonly List<string> faults = [];
    readonly int thread = Environment.CurrentManagedThreadId;

    public ItemContentTests() => Log.Written += Note;

    public void Dispose() => Log.Written -= Note;

    [Fact]
    public void Every_item_has_a_price_a_name_its_lore_and_a_model()
    {
        Assert.True(items.Count >= 120);
        Check(items.Select(Id).Distinct().Count() == items.Count, "two items share an id");
        foreach (var item in items)
        {
            var (id, category) = (Id(item), (string)item!["category"]!);
            foreach (var number in (string[])["price", "networth", "size", "numLore"])
                Check((int)item[number]! > 0, $"{id} has no {number}");
            Check(Enum.TryParse<Rarity>((string)item["rarity"]!, out _), $"{id} has no rarity");
            CheckText("Vantor4ItemsLocalization", id);
            for (var lore = 1; lore <= (int)item["numLore"]!; lore++)
                CheckText("Vantor4ItemsLoreLocalization", $"{id}_lore-{lore}");
            CheckModel(id);
            CheckText("Vantor4ItemsLocalization", $"category_{category}");
            CheckModel(category);
            CheckModel($"box_{category}");
        }
        var lores = items.Sum(static item => (int)item!["numLore"]!);
        Assert.All(texts.Values, language => Assert.Equal(lores, language["Vantor4ItemsLoreLocalization"].Count));
        Assert.Empty(faults);
    }

    [Fact]
    public void Collections_hold_five_items_that_are_in_no_other()
    {
        var taken = new HashSet<string>();
        var known = items.Select(Id).ToHashSet();
        foreach (var collection in Read("CollectionConfig")["collections"]!.AsArray())
        {
            var id = (string)collection!["collectionId"]!;
            var slots = collection["slotsData"]!.AsArray().Select(static slot => (string)slot!["itemConfigId"]!).ToList();
            Check(slots.Count == 5, $"{id} has {slots.Count} slots");
            foreach (var slot in slots)
                Check(known.Contains(slot) && taken.Add(slot), $"{id}: \"{slot}\" is unknown or taken");
            CheckText("Vantor4CollectionNamesLocalization", id);
            CheckText("Vantor4CollectionLoreLocalization", id);
        }
        Assert.Empty(faults);
    }

    [Fact]
    public void Built_vehicles_carry_the_parts_that_their_frames_ask_for()
    {
        var known = items.Select(Id).ToHashSet();
        foreach (var frame in Read("FrameItemsConfig").AsArray())
            foreach (var built in (string[])[(string)frame!["newItemId"]!, (string)frame["goldItemId"]!])
            {
                Check(known.Contains(Id(frame)) && known.Contains(built), $"{Id(frame)} or {built} is unknown");
                foreach (var part in frame["parts"]!.AsArray())
                {
                    var id = (string)part!["itemConfigId"]!;
                    var count = models.Get(built).Parts.Count(one => one.Name.TrimEnd('2', '3', '4') == id);
                    Check(known.Contains(id) && count == (int)part["amount"]!, $"{built} has {count} of {id}");
                }
            }
        Assert.Empty(faults);
    }

    [Fact]
    public void Players_can_choose_among_as_many_pictures_as_the_settings_say()
    {
        var count = (int)Read("PlayerCustomizationConfigs")["maxAvatar"]!;
        for (var number = 0; number < count; number++)
            CheckModel($"player_character{number}");
        Assert.Equal(count, models.Names.Count(static name => name.StartsWith("player_character")));
        Assert.Empty(faults);
    }

    [Fact]
    public void Every_person_has_a_name_a_habit_and_all_faces()
    {
        var expressions = Enum.GetNames<ExpressionType>().Select(static name => name.ToLowerInvariant()).Except(["none", "length", "neutral"]).Order().ToList();
        foreach (var person in Enum.GetNames<CharacterType>().Select(static name => name.ToLowerInvariant()).Except(["none"]))
        {
            CheckText("Vantor4CharactersLocalization", $"character_{person}_name");
            CheckText("Vantor4CharactersLocalization", $"character_{person}_skill");
            Assert.Equal(expressions, models.Get($"character_{person}").States.Order());
        }
        Assert.Empty(faults);
    }

    void Check(bool isRight, string fault)
    {
        if (!isRight)
            faults.Add(fault);
    }

    void CheckText(string table, string key)
    {
        foreach (var (language, tables) in texts)
            Check(!string.IsNullOrWhiteSpace((string?)tables[table][key]), $"{language}: {table} lacks \"{key}\"");
    }

    // a model that is missing or damaged is reported when it is asked for
    void CheckModel(string name) => models.Get(name);

    void Note(LogLevel level, string message, Exception? failure)
    {
        if (level >= LogLevel.Error && Environment.CurrentManagedThreadId == thread)
            faults.Add(message);
    }

    static string Id(JsonNode? record) => (string)record!["id"]!;

    static JsonNode Read(string section) => JsonNode.Parse(settings.ReadJson(section))!;
}
