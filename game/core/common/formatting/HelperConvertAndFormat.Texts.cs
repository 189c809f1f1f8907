using System.Text.RegularExpressions;

namespace Vantor;

public static partial class HelperConvertAndFormat
{
    /// <summary>For each rarity, its usual colour, and the two colours of its gradient.</summary>
    static readonly (string Colour, string First, string Second)[] rarityColours =
    [
        ("719EA6", "72A4C1", "D5E1F1"),
        ("8CDE27", "11B73C", "AEFF72"),
        ("1ACFE3", "2853F6", "69EFFF"),
        ("C63AEE", "7C45EB", "DF99FF"),
        ("ED7C31", "EC6A2A", "FFE155"),
    ];

    static readonly Dictionary<string, int> icons = Enum.GetValues<EnumIcons>()
        .Where(static icon => icon != EnumIcons.NONE).ToDictionary(static icon => icon.ToString(), static icon => (int)icon);

    static readonly char[] wordSeparators = ['_', ' '];

    public static string GetTextIcon(EnumIcons icon) => $"<sprite={(int)icon}>";

    /// <summary>Returns the text tag for the icon with this name, or an empty string if there is none.</summary>
    public static string GetTextIcon(string name)
    {
        var iconIndex = GetIndexIcon(name);
        return iconIndex == -1 ? "" : $"<sprite={iconIndex}>";
    }

    public static string GetTextIcon(CurrencyType type) => GetTextIcon(type.ToString());

    /// <summary>Returns the text tag for the icon of a cost or reward. Each car and mystery box has its own icon; unknown ones get icon 0.</summary>
    public static string GetTextIcon(EnumType currencyType, string currencySubType)
    {
        switch (currencyType)
        {
            case EnumType.CARS or EnumType.HAUL_CAR:
                var car = GameData.Get<SettingsHaulShopCarScriptable>().Data.GetSettingsCarData(currencySubType);
                return $"<sprite={car?.fontIconId ?? 0}>";
            case EnumType.MYSTERY_BOX:
                var mysteryBox = GameData.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(currencySubType);
                return $"<sprite={mysteryBox?.GetTextIconId() ?? 0}>";
            default:
                return GetTextIcon(name: currencySubType);
        }
    }

    /// <summary>Returns the number of an icon in text tags, or -1 if there is no icon with this name.</summary>
    public static int GetIndexIcon(string name) => icons.GetValueOrDefault(name, -1);

    public static Colour GetRarityColor(Rarity rarity) =>
        rarity is >= Rarity.COMMON and <= Rarity.LEGENDARY ? Colour.FromHex(rarityColours[(int)rarity].Colour) : Colour.Black;

    public static (Colour First, Colour Second) GetRarityGradientColors(Rarity rarity) =>
        rarity is >= Rarity.COMMON and <= Rarity.LEGENDARY
            ? (Colour.FromHex(rarityColours[(int)rarity].First), Colour.FromHex(rarityColours[(int)rarity].Second))
            : (Colour.Black, Colour.Black);

    public static Colour GetUnknownColor() => new(1, 0.372f, 0.886f);

    public static string FormatWithRarityColor(string text, Rarity rarity) => $"<color=#{rarityColours[(int)rarity].Colour}>{text}</color>";

    public static string FormatBold(string text) => $"<b>{text}</b>";

    public static string CapitalizeFirstLetter(string text) =>
        string.IsNullOrEmpty(text) ? text : char.ToUpperInvariant(text[0]) + text[1..];

    /// <summary>Turns DAILY_TASKS into DailyTasks or, with a space as separator, into Daily Tasks.</summary>
    public static string ToCapitalization(string text, string? separator = null) =>
        string.Join(separator, SplitWords(text).Select(CapitalizeWord));

    static string CapitalizeWord(string word) => CapitalizeFirstLetter(word.ToLowerInvariant());

    /// <summary>Turns SELL_X_ITEMS into sellXItems.</summary>
    public static string ToCamelCase(string text)
    {
        var words = SplitWords(text);
        if (words.Length == 0)
            return "";

        return LowerFirstWord(words[0]) + string.Concat(words[1..].Select(CapitalizeWord));
    }

    /// <summary>Turns SELL into sell, and SellItems into sellItems.</summary>
    static string LowerFirstWord(string text) =>
        FirstWordPattern().Replace(text, static match => match.Groups["start"].Value.ToLowerInvariant() + match.Groups["rest"].Value);

    static string[] SplitWords(string text) => text.Split(wordSeparators, StringSplitOptions.RemoveEmptyEntries);

    [GeneratedRegex(@"(?<start>[A-Z](?:[A-Z]+|[a-z0-9]+))(?<rest>$|[A-Z]\w*)")]
    private static partial Regex FirstWordPattern();

    /// <summary>Returns the colour of a hexadecimal number such as #FF8800, or transparent if the text isn't one.</summary>
    public static Colour StringColorHexToColor(string text, float alpha = 1) =>
        Colour.TryParse(text, out var colour) ? colour.WithAlpha(alpha) : Colour.Transparent;

    /// <summary>Returns "#" and eight hexadecimal digits: red, green, blue, alpha.</summary>
    public static string ColorToStringColorHex(Colour colour) => $"#{colour.WithAlpha(1).ToHex()}{(int)MathF.Round(colour.A * 255):X2}";

    /// <summary>Reads a colour that <see cref="ColorToStringColor"/> has written.</summary>
    public static Colour StringColorToColor(string text)
    {
        using var json = JsonDocument.Parse(text);
        return new Colour(Part("r"), Part("g"), Part("b"), Part("a"));

        float Part(string name) => json.RootElement.GetProperty(name).GetSingle();
    }

    /// <summary>Returns a colour as JSON, with the properties r, g, b and a from 0 to 1.</summary>
    public static string ColorToStringColor(Colour colour) =>
        JsonSerializer.Serialize(new { r = colour.R, g = colour.G, b = colour.B, a = colour.A });

    /// <summary>Returns the enum member with exactly this name. Throws for any other text.</summary>
    public static T ParseEnum<T>(string text) where T : struct, Enum =>
        Enum.IsDefined(typeof(T), text) ? Enum.Parse<T>(text) : throw new ArgumentException($"\"{text}\" is no {typeof(T).Name}");

    public static T ToEnum<T>(this string text) where T : struct, Enum => ParseEnum<T>(text);

    /// <summary>Returns all members of an enum. Negative values come last.</summary>
    public static List<T> GetEnumList<T>() where T : struct, Enum => [.. Enum.GetValues<T>()];
}
