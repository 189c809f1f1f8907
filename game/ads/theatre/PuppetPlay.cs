namespace Vantor.Theatre;

/// <summary>What happens to the object on the stage during a puppet play.</summary>
public enum StageObjectAction { Shrinks, Grows, Triples, ChangesHands, FliesOff, Falls, Becomes }

/// <summary>A puppet play with two characters and an object, in front of a building of the town.</summary>
/// <param name="TextKey">The key of the play's text.</param>
/// <param name="NewObjectName">The object that replaces the first one during the play, or an empty string.</param>
public sealed record PuppetPlay(string TextKey, CharacterType LeftCharacter, CharacterType RightCharacter, string ObjectName,
    StageObjectAction ObjectAction, string BackgroundBuildingName, StageBackgroundColours BackgroundColours, string NewObjectName = "")
{
    static readonly StageBackgroundColours
        morning = new("BFE6F5", "F7F3DC", "9ACB72", "6FA553"),
        noon = new("7FC9EE", "DDF2F8", "F1D08A", "D9A95A"),
        evening = new("F59A6B", "FBD79A", "A87B9C", "7C5780"),
        night = new("1F2C5C", "4B5A96", "3C4A7A", "28335C"),
        rain = new("8FA6B8", "D2DEE4", "7F9C95", "5D7A75"),
        winter = new("BCD7EA", "EEF6FB", "FFFFFF", "D6E4EE");

    public static readonly IReadOnlyList<PuppetPlay> AllPlays =
    [
        new("bear", CharacterType.BOB, CharacterType.GRACE, "teddy_bear", StageObjectAction.Shrinks, "cleaning", morning),
        new("hat", CharacterType.JARROD, CharacterType.KAREN, "top_hat", StageObjectAction.ChangesHands, "auction", evening),
        new("clock", CharacterType.EDGAR, CharacterType.MAYA, "alarm_clock", StageObjectAction.Falls, "repairshop", noon),
        new("vase", CharacterType.CINDY, CharacterType.LIAM, "porcelain_vase", StageObjectAction.Grows, "college", winter),
        new("guitar", CharacterType.JAVIER, CharacterType.AVA, "acoustic_guitar", StageObjectAction.Triples, "pawnshop", evening),
        new("truck", CharacterType.ROGER, CharacterType.MERCEDES, "pickup_show", StageObjectAction.Shrinks, "haulshop", noon),
        new("portrait", CharacterType.DANIEL, CharacterType.SARAH, "old_portrait", StageObjectAction.Grows, "gallery", rain),
        new("toaster", CharacterType.NED, CharacterType.ZAIRE, "chrome_toaster", StageObjectAction.Becomes, "dismantle", morning, "material_gear"),
        new("duck", CharacterType.KAITLYN, CharacterType.CHRISTIAN, "enamel_teapot", StageObjectAction.Becomes, "fleamarket", noon, "rubber_duck"),
        new("skull", CharacterType.CRICKET, CharacterType.CINDY, "dinosaur_skull", StageObjectAction.Falls, "museum", night),
        new("scooter", CharacterType.MAYA, CharacterType.EDGAR, "scooter_frame", StageObjectAction.Becomes, "assemble", morning, "town_scooter"),
        new("kite", CharacterType.LIAM, CharacterType.KAREN, "paper_kite", StageObjectAction.FliesOff, "globalmarket", rain),
        new("keys", CharacterType.GRACE, CharacterType.ROGER, "car_keys", StageObjectAction.Triples, "locksmith", winter),
        new("coffee", CharacterType.LEE, CharacterType.CRISTOPHER, "coffee_mug", StageObjectAction.Grows, "diner", night),
    ];

    public string CaptionText => StringTables.Get(TextTables.TheatreTableName, "play_" + TextKey);
}

/// <summary>The background colours of a puppet play, in hexadecimal notation.</summary>
public sealed record StageBackgroundColours(string Sky, string Horizon, string Hill, string Ground);

/// <summary>Remembers which puppet plays this device has already shown, so that none is repeated before all others were shown.</summary>
public sealed class SeenPuppetPlaysData
{
    public List<string> names = [];
}

[SavedOnDevice("playsSeen")]
public sealed class RuntimeSeenPuppetPlaysScriptable : RuntimeScriptable<SeenPuppetPlaysData>;

static class PuppetTheatreTextTableExtensions
{
    extension(TextTables)
    {
        public static string TheatreTableName => "TheatreLocalization";
    }
}
