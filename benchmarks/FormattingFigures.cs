namespace Bench;

static class FormattingFigures
{
    /// <summary>The bytes of an empty string: header, length and terminator.</summary>
    const int EmptyStringBytes = 22;

    static readonly TimeSpan testDuration = new(0, 4, 3, 2);

    public static IEnumerable<Figure> All =>
    [
        CreateFigure("a number", static () => HelperConvertAndFormat.FormatNumber(1_234_567)),
        CreateFigure("a number with its icon", static () => HelperConvertAndFormat.FormatNumberWithIcon(1_234_567, EnumIcons.SC)),
        CreateFigure("a number in the colour of a loss", static () => HelperConvertAndFormat.FormatNumberWithColor(-1234)),
        CreateFigure("a shortened number", static () => HelperConvertAndFormat.FormatNumber(1_234_567, abbreviate: true)),
        CreateFigure("a duration", static () => HelperConvertAndFormat.TimeSpanToTimeText(testDuration)!),
    ];

    /// <summary>Creates a figure for the bytes that formatting allocates in addition to the resulting string.</summary>
    static Figure CreateFigure(string description, Func<string> format) => new(
        "formatting", $"bytes allocated to format {description}, besides the text", "B", 0, () =>
    {
        var size = (EmptyStringBytes + 2 * format().Length + 7) / 8 * 8;
        return FigureRunner.MeasureAllocation(1000, calls =>
        {
            for (var call = 0; call < calls; call++)
                format();
        }) - size;
    });
}
