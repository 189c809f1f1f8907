using static Vantor.HelperConvertAndFormat;

namespace Tests.Game.Core.Common;

public sealed class FormattingTests
{
    /// <summary>Runs assertions that depend on the number format of a language.</summary>
    static void RunInCulture(string culture, Action assertion)
    {
        var originalCulture = CultureInfo.CurrentCulture;
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo(culture);
        try
        {
            assertion();
        }
        finally
        {
            CultureInfo.CurrentCulture = originalCulture;
        }
    }

    [Theory]
    [InlineData(999, "999")]
    [InlineData(1999, "1K")]
    [InlineData(-1500, "-1K")]
    [InlineData(999_999_999, "999M")]
    [InlineData(1_000_000_000, "1B")]
    [InlineData(long.MinValue, "-9223372036B")]
    public void Abbreviated_whole_numbers_are_truncated_not_rounded(long number, string expectedText)
    {
        RunInCulture("en", () => Assert.Equal(expectedText, FormatNumber(number, abbreviate: true)));
        RunInCulture("en", () => Assert.Equal($"<sprite=1> {expectedText}", FormatNumberWithIcon(number, EnumIcons.HC, abbreviate: true)));
    }

    [Theory]
    [InlineData(1999, "1.999K")]
    [InlineData(999.6, "1,000")]
    [InlineData(-1500, "-1.5K")]
    [InlineData(2_500_000, "2.5M")]
    public void Abbreviated_float_numbers_keep_their_decimals(float number, string expectedText) =>
        RunInCulture("en", () => Assert.Equal(expectedText, FormatNumber(number)));

    [Fact]
    public void Number_format_follows_the_language()
    {
        // the separators between the thousands
        RunInCulture("en", () => Assert.Equal("1,234,567", FormatNumber(1_234_567)));
        RunInCulture("de", () => Assert.Equal("1.234.567", FormatNumber(1_234_567)));

        // in German, a non-breaking space stands before the percent sign
        RunInCulture("en", () => Assert.Equal("+5%", FormatPercent("+5")));
        RunInCulture("de", () => Assert.Equal("+5\u00A0%", FormatPercent("+5")));

        // negative numbers are red
        RunInCulture("de", () => Assert.Equal("<color=#FF3B52>-1.234</color>", FormatNumberWithColor(-1234)));

        AssertOtherNumberFormats();
    }

    /// <summary>Checks number formats that are the same in all languages.</summary>
    static void AssertOtherNumberFormats()
    {
        // zero is white
        Assert.StartsWith("<color=#FFFBEF>", FormatNumberWithColor(0));

        // small badges have no room for a second digit
        Assert.Equal("9", FormatNumberMax9(9));
        Assert.Equal("9+", FormatNumberMax9(10));
    }

    [Theory]
    [InlineData(3, true, "3")]
    [InlineData(3, false, "3.00")]
    [InlineData(3.14159, true, "3.14")]
    public void FloatToString_can_hide_decimals_that_are_zero(float number, bool hidesZeros, string expectedText) =>
        RunInCulture("de", () => Assert.Equal(expectedText, FloatToString(number, 2, hidesZeros)));

    [Theory]
    [InlineData(90061, "01d 01:01")]
    [InlineData(3600, "01h 00:00")]
    [InlineData(61, "01m 01s")]
    [InlineData(59, "59s")]
    [InlineData(5, "05s")]
    [InlineData(0, "0s")]
    [InlineData(-30, "-30s")]
    public void Durations_show_their_largest_units(int seconds, string expectedText)
    {
        Assert.Equal(expectedText, SecondsToTimeText(seconds));
        Assert.Equal(expectedText, SecondsInStringToTimeText(seconds.ToString()));
    }

    [Fact]
    public void Integer_helpers_round_numbers_count_zeroes_and_wrap_indexes()
    {
        // rounds to the nearest ten; numbers in the middle between two tens are rounded to an even number of tens
        Assert.Equal(30, RoundToBase(26, roundingBase: 10));
        Assert.Equal(20, RoundToBase(25, roundingBase: 10));
        Assert.Equal(40, RoundToBase(35, roundingBase: 10));

        // 0 has no trailing zeroes
        Assert.Equal(2, CountTrailingZeroes(1200));
        Assert.Equal(1, CountTrailingZeroes(-50));
        Assert.Equal(0, CountTrailingZeroes(0));

        // an index outside a list with five elements continues at the other end
        Assert.Equal(4, NormalizeIndex(-1, count: 5));
        Assert.Equal(0, NormalizeIndex(-5, count: 5));
        Assert.Equal(2, NormalizeIndex(7, count: 5));

        // only complete megabytes count
        Assert.Equal(1, ConvertBytesToMb(2 * 1024 * 1024 - 1));
    }

    [Theory]
    [InlineData("SC", "<sprite=0>")]
    [InlineData("REMOVE_ADS", "<sprite=54>")]
    [InlineData("FREE", "")]
    [InlineData("NONE", "")]
    [InlineData("sc", "")]
    [InlineData("0", "")]
    [InlineData("", "")]
    public void An_icon_is_found_by_its_exact_name(string iconName, string expectedTag) => Assert.Equal(expectedTag, GetTextIcon(iconName));

    [Fact]
    public void Identifiers_are_converted_to_title_case_and_camel_case()
    {
        Assert.Equal("Daily Tasks", ToCapitalization("DAILY_TASKS", " "));
        Assert.Equal("sellXItems", ToCamelCase("SELL_X_ITEMS"));
        Assert.Equal("", CapitalizeFirstLetter(""));
        Assert.Equal("Über", CapitalizeFirstLetter("über"));
    }

    [Fact]
    public void Enum_parsing_accepts_only_exact_member_names()
    {
        // ToEnum is a short form of ParseEnum
        Assert.Equal(Rarity.EPIC, "EPIC".ToEnum<Rarity>());
        foreach (var text in new[] { "epic", "3", "", "EPIC, RARE" })
            Assert.Throws<ArgumentException>(() => ParseEnum<Rarity>(text));
    }

    [Fact]
    public void Enum_list_ends_with_negative_values()
    {
        // NONE is the only rarity with a negative value
        var lastRarity = GetEnumList<Rarity>()[^1];
        Assert.Equal(Rarity.NONE, lastRarity);
    }

    [Fact]
    public void Notification_about_daily_tasks_belongs_to_the_tasks_tab() =>
        Assert.Equal(HubTasksTab.TASKS, HelperConvertAndFormat.HubNotificationToTab(ToastNotificationType.DAILY_TASKS));

    [Fact]
    public void Colours_are_converted_to_text_and_back()
    {
        // hexadecimal text; its last two digits are the opacity, and 80 is half of the highest value FF
        var colour = Colour.FromHex("1ACFE3").WithAlpha(0.5f);
        Assert.Equal("#1ACFE380", ColorToStringColorHex(colour));
        Assert.Equal(colour, StringColorHexToColor("#1ACFE3", alpha: 0.5f));
        Assert.Equal(Colour.Transparent, StringColorHexToColor("no colour"));

        // JSON text
        var json = ColorToStringColor(colour);
        Assert.Equal(colour, StringColorToColor(json));

        AssertRarityColours();
    }

    static void AssertRarityColours()
    {
        Assert.Equal("<color=#C63AEE>x</color>", FormatWithRarityColor("x", Rarity.EPIC));

        // black stands for no rarity
        Assert.Equal(Colour.Black, GetRarityColor(Rarity.NONE));
        Assert.Equal(Colour.Black, GetRarityGradientColors(Rarity.NONE).First);
    }
}
