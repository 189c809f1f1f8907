namespace Vantor;

/// <summary>Formats numbers, durations, icons and colours for texts.</summary>
public static partial class HelperConvertAndFormat
{
    const string GAIN_COLOUR = "#B1F238", NEUTRAL_COLOUR = "#FFFBEF", LOSS_COLOUR = "#FF3B52";

    static readonly string[] fixedPointFormats = [.. Enumerable.Range(0, 10).Select(static decimals => $"F{decimals}")];

    static readonly (int Unit, string Suffix)[] abbrevations = [(1_000_000_000, "B"), (1_000_000, "M"), (1_000, "K")];

    public static string FormatNumber(int number) => FormatNumber(number, abbreviate: false);

    /// <summary>Formats a number with thousands separators, as in 12,345. If abbreviated, it has a suffix and no decimals, as in 12K.</summary>
    public static string FormatNumber(long number, bool abbreviate)
    {
        if (abbreviate && TryAbbreviate(number, out var wholeUnits, out var suffix))
            return $"{wholeUnits}{suffix}";
        return number.ToString("N0", CultureInfo.CurrentCulture);
    }

    /// <summary>Converts a number to whole thousands, millions or billions, with the suffix K, M or B. Returns false for numbers below a thousand.</summary>
    static bool TryAbbreviate(long number, out long wholeUnits, out string suffix)
    {
        foreach (var (unit, unitSuffix) in abbrevations)
            if (number >= unit || number <= -unit)
            {
                wholeUnits = number / unit;
                suffix = unitSuffix;
                return true;
            }

        wholeUnits = number;
        suffix = "";
        return false;
    }

    /// <summary>Formats a number. A thousand or more is abbreviated with decimals, as in 1.5K.</summary>
    public static string FormatNumber(float number)
    {
        foreach (var (unit, suffix) in abbrevations)
            if (MathF.Abs(number) >= unit)
                return $"{number / unit}{suffix}";
        return number.ToString("N0", CultureInfo.InvariantCulture);
    }

    public static string FormatNumberMax9(int number) => number > 9 ? "9+" : number.ToString(CultureInfo.InvariantCulture);

    public static string FormatNumberWithIcon(int number, EnumIcons icon) => FormatNumberWithIcon(number, icon, abbreviate: false);

    public static string FormatNumberWithIcon(long number, EnumIcons icon, bool abbreviate)
    {
        // creates the text in one step, because numbers that count up are formatted in each frame
        if (abbreviate && TryAbbreviate(number, out var wholeUnits, out var suffix))
            return $"<sprite={(int)icon}> {wholeUnits}{suffix}";
        return $"<sprite={(int)icon}> {number:N0}";
    }

    /// <summary>Formats a number in green if it is positive, red if negative and white if zero.</summary>
    public static string FormatNumberWithColor(int number)
    {
        var colour = number switch
        {
            > 0 => GAIN_COLOUR,
            < 0 => LOSS_COLOUR,
            _ => NEUTRAL_COLOUR,
        };
        return $"<color={colour}>{number:N0}</color>";
    }

    /// <summary>Formats a number with a fixed number of decimals.</summary>
    /// <param name="hideCommaIfInteger">Omits the decimals of whole numbers.</param>
    public static string FloatToString(float number, int decimalAmount, bool hideCommaIfInteger) =>
        hideCommaIfInteger && number % 1 == 0
            ? FormatNumber((int)number)
            : number.ToString(fixedPointFormats[decimalAmount], CultureInfo.InvariantCulture);

    /// <summary>Adds a percent sign to a formatted number, with a space in languages that need one: 5%, in German 5 %.</summary>
    public static string FormatPercent(string number)
    {
        // pattern 0 is "5 %", with a space that can't be wrapped
        var needsSpace = CultureInfo.CurrentCulture.NumberFormat.PercentPositivePattern == 0;
        return needsSpace ? $"{number}\u00A0%" : $"{number}%";
    }

    public static string FormatPercent(int number) => FormatPercent(number.ToString(CultureInfo.InvariantCulture));

    /// <summary>Rounds to a multiple of a base. A number exactly between two multiples is rounded to the even multiple.</summary>
    public static int RoundToBase(float number, int roundingBase) =>
        (int)Math.Round((double)(number / roundingBase), MidpointRounding.ToEven) * roundingBase;

    /// <summary>Returns the number of zeros at the end of a decimal number: 2 for 500, and 0 for 0.</summary>
    public static int CountTrailingZeroes(int number)
    {
        var zeroes = 0;
        while (number != 0 && number % 10 == 0)
        {
            zeroes++;
            number /= 10;
        }

        return zeroes;
    }

    /// <summary>Wraps an index around at both ends, so that -1 becomes the last index.</summary>
    public static int NormalizeIndex(int index, int count) => count == 0 ? index : (index % count + count) % count;

    public static double ConvertBytesToMb(long bytes) => bytes / (1024 * 1024);

    public static string SecondsToTimeText(int seconds) => TimeSpanToTimeText(TimeSpan.FromSeconds(seconds))!;

    public static string SecondsInStringToTimeText(string seconds) => SecondsToTimeText(int.Parse(seconds, CultureInfo.InvariantCulture));

    /// <summary>Formats a duration with its largest units: 03d 02:05, 02h 05:30, 05m 30s or 30s. Returns null for null.</summary>
    public static string? TimeSpanToTimeText(TimeSpan? duration) => duration is { } time ? FormatDuration(time) : null;

    static string FormatDuration(TimeSpan time)
    {
        if (time.TotalDays >= 1)
            return $"{time.Days:D2}{GetDayAbbreviation()} {time.Hours:D2}:{time.Minutes:D2}";
        if (time.TotalHours >= 1)
            return $"{time.Hours:D2}h {time.Minutes:D2}:{time.Seconds:D2}";
        if (time.TotalMinutes >= 1)
            return $"{time.Minutes:D2}m {time.Seconds:D2}s";
        if (time.TotalSeconds >= 1)
            return $"{time.Seconds:D2}s";

        // less than a second, or a negative duration
        return $"{(int)time.TotalSeconds}s";
    }

    static char GetDayAbbreviation() => CultureInfo.CurrentCulture.TwoLetterISOLanguageName == "de" ? 'T' : 'd';
}
