using System.Text.RegularExpressions;

namespace Vantor;

public static partial class HelperConvertAndFormat
{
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
    public static string GetTextIcon(string name) => GetIndexIcon(name) is var index and not -1 ? $"<sprite={index}>" : "";

    public static string GetTextIcon(CurrencyType type) => GetTextIcon(type.ToString());

    /// <summary>Returns the text tag for the icon of a cost or reward. Each car and mystery box has its own icon.</summary>
    public static string GetTextIcon(EnumType currencyType, string currencySubType) => currencyType switch
    {
        EnumType.CARS or EnumType.HAUL_CAR =>
            $"<sprite={GameData.Get<SettingsHaulShopCarScriptable>().Data.GetSettingsCarData(currencySubType)?.fontIconId ?? 0}>",
        EnumType.MYSTERY_BOX =>
            $"<sprite={GameData.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(currencySubType)?.GetTextIconId() ?? 0}>",
        _ => GetTextIcon(currencySubType),
    };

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
        string.Join(separator, SplitWords(text).Select(static word => CapitalizeFirstLetter(word.ToLowerInvariant())));

    /// <summary>Turns SELL_X_ITEMS into sellXItems.</summary>
    public static string ToCamelCase(string text)
    {
        var words = SplitWords(text);
        if (words.Length == 0)
            return "";

        var first = FirstWordPattern().Replace(words[0], static match =>
            match.Groups[1].Value.ToLowerInvariant() + match.Groups[2].Value.ToLowerInvariant() + match.Groups[3].Value);
        return first + ToCapitalization(string.Join('_', words[1..]));
    }

    static string[] SplitWords(string text) => text.Split(wordSeparators, StringSplitOptions.RemoveEmptyEntries);

    [GeneratedRegex(@"([A-Z])([A-Z]+|[a-z0-9]+)($|[A-Z]\w*)")]
    private static partial Regex FirstWordPattern();

    public static Colour StringColorHexToColor(string text, float alpha = 1) =>
        Colour.TryParse(text, out var colour) ? colour.WithAlpha(alpha) : Colour.Transparent;

    /// <summary>Returns "#" and eight hexadecimal digits: red, green, blue, alpha.</summary>
    public static string ColorToStringColorHex(Colour colour) => $"#{colour.WithAlpha(1).ToHex()}{(int)MathF.Round(colour.A * 255):X2}";

    public static Colour StringColorToColor(string text)
    {
        using var json = JsonDocument.Parse(text);
        return new Colour(Part("r"), Part("g"), Part("b"), Part("a"));

        float Part(string name) => json.RootElement.GetProperty(name).GetSingle();
    }

    public static string ColorToStringColor(Colour colour) =>
        JsonSerializer.Serialize(new { r = colour.R, g = colour.G, b = colour.B, a = colour.A });

    /// <summary>Returns the enum member with exactly this name. Throws for any other text.</summary>
    public static T ParseEnum<T>(string text) where T : struct, Enum =>
        Enum.IsDefined(typeof(T), text) ? Enum.Parse<T>(text) : throw new ArgumentException($"\"{text}\" is no {typeof(T).Name}");

    public static T ToEnum<T>(this string text) where T : struct, Enum => ParseEnum<T>(text);

    /// <summary>Returns all members of an enum. Negative values come last.</summary>
    public static List<T> GetEnumList<T>() where T : struct, Enum => [.. Enum.GetValues<T>()];
}
