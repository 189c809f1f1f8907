namespace Vantor;

/// <summary>Fills the placeholders of a text: {0} or {1:N0} by number, {timeReduction} by name, {0:one item|# items} in singular or plural.
/// Whole numbers get thousands separators. Placeholders without a value stay in the text.</summary>
public static class TextFormat
{
    /// <summary>Returns the text with the values of the arguments instead of its placeholders.</summary>
    /// <param name="arguments">The values by number, or a dictionary with the values by name.</param>
    public static string FillPlaceholders(string text, params ReadOnlySpan<object?> arguments)
    {
        if (!text.Contains('{'))
            return text;

        var filledText = new StringBuilder(text.Length + 16);
        var position = 0;
        while (TryFindPlaceholder(text, position, out var start, out var end))
        {
            filledText.Append(text, position, start - position);
            AppendPlaceholder(filledText, text.AsSpan(start, end - start), arguments);
            position = end;
        }

        filledText.Append(text, position, text.Length - position);
        return filledText.ToString();
    }

    /// <summary>Finds the first placeholder at or after a position.</summary>
    /// <param name="start">The position of its opening brace.</param>
    /// <param name="end">The position behind its closing brace.</param>
    static bool TryFindPlaceholder(string text, int position, out int start, out int end)
    {
        start = text.IndexOf('{', position);
        end = start < 0 ? 0 : text.IndexOf('}', start) + 1;
        return end > 0;
    }

    /// <summary>Appends the value of a placeholder. If it has no value, appends the placeholder itself.</summary>
    /// <param name="placeholder">{name} or {name:format}. The name can be a number.</param>
    static void AppendPlaceholder(StringBuilder filledText, ReadOnlySpan<char> placeholder, ReadOnlySpan<object?> arguments)
    {
        var content = placeholder[1..^1];
        var colon = content.IndexOf(':');
        var name = colon < 0 ? content : content[..colon];
        var format = colon < 0 ? null : content[(colon + 1)..].ToString();

        if (TryFindArgument(name, arguments, out var value))
            filledText.Append(FormatArgument(value, format));
        else
            filledText.Append(placeholder);
    }

    /// <summary>Finds the argument with a number, or the value with a name in one of the arguments that are dictionaries.</summary>
    static bool TryFindArgument(ReadOnlySpan<char> name, ReadOnlySpan<object?> arguments, out object? value)
    {
        value = null;
        var isNumber = int.TryParse(name, NumberStyles.None, CultureInfo.InvariantCulture, out var index);
        if (isNumber)
        {
            var exists = index < arguments.Length;
            if (exists)
                value = arguments[index];
            return exists;
        }

        foreach (var argument in arguments)
            if (argument is IReadOnlyDictionary<string, object> namedValues && namedValues.TryGetValue(name.ToString(), out value))
                return true;
        return false;
    }

    /// <summary>Returns the text that appears instead of a placeholder.</summary>
    /// <param name="format">A format for numbers and dates, or a text for the singular and one for the plural, such as "one item|# items".</param>
    static string? FormatArgument(object? value, string? format)
    {
        if (format is not null && format.Contains('|'))
            return ChooseSingularOrPlural(value, format);

        try
        {
            return FormatValue(value, format);
        }
        catch (FormatException)
        {
            // an invalid format is ignored
            return value?.ToString();
        }
    }

    /// <summary>Returns the text that fits an amount.</summary>
    /// <param name="forms">The text for the amount 1, and the text for all others. They are separated by "|", and "#" stands for the amount.</param>
    static string ChooseSingularOrPlural(object? value, string forms)
    {
        var separator = forms.IndexOf('|');
        var singular = forms[..separator];
        var plural = forms[(separator + 1)..];

        var amount = FormatValue(value, format: null);
        return amount == "1" ? singular : plural.Replace("#", amount);
    }

    static string? FormatValue(object? value, string? format)
    {
        if (value is not IFormattable formattable)
            return value?.ToString();

        var defaultFormat = value is int or long ? "N0" : null;
        return formattable.ToString(format ?? defaultFormat, CultureInfo.CurrentCulture);
    }
}
