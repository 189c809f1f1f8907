namespace Vantor;

/// <summary>Fills the placeholders of a text: {0} or {1:N0} by number, {timeReduction} by name, {0:one item|# items} in singular or plural.
/// Whole numbers get thousands separators. Placeholders without a value stay in the text.</summary>
public static class TextFormat
{
    public static string FillPlaceholders(string text, params ReadOnlySpan<object?> arguments)
    {
        if (!text.Contains('{'))
            return text;

        var filled = new StringBuilder(text.Length + 16);
        for (var position = 0; position < text.Length;)
        {
            var start = text.IndexOf('{', position);
            var end = start < 0 ? -1 : text.IndexOf('}', start);
            if (end < 0)
            {
                filled.Append(text, position, text.Length - position);
                break;
            }

            filled.Append(text, position, start - position);
            var placeholder = text.AsSpan(start + 1, end - start - 1);
            var colon = placeholder.IndexOf(':');
            var name = colon < 0 ? placeholder : placeholder[..colon];
            if (TryFindArgument(name, arguments, out var value))
                AppendValue(filled, value, colon < 0 ? null : placeholder[(colon + 1)..].ToString());
            else
                filled.Append(text, start, end - start + 1);
            position = end + 1;
        }

        return filled.ToString();
    }

    static bool TryFindArgument(ReadOnlySpan<char> name, ReadOnlySpan<object?> arguments, out object? value)
    {
        value = null;
        if (int.TryParse(name, NumberStyles.None, CultureInfo.InvariantCulture, out var index))
        {
            if (index >= arguments.Length)
                return false;
            value = arguments[index];
            return true;
        }

        foreach (var argument in arguments)
            if (argument is IReadOnlyDictionary<string, object> named && named.TryGetValue(name.ToString(), out value))
                return true;
        return false;
    }

    static void AppendValue(StringBuilder filled, object? value, string? format)
    {
        if (format?.IndexOf('|') is >= 0 and var separator)
        {
            var amount = FormatValue(value, null);
            filled.Append(amount == "1" ? format[..separator] : format[(separator + 1)..].Replace("#", amount));
            return;
        }

        try
        {
            filled.Append(FormatValue(value, format));
        }
        catch (FormatException)
        {
            filled.Append(value);
        }
    }

    static string? FormatValue(object? value, string? format) =>
        value is IFormattable number ? number.ToString(format ?? (value is int or long ? "N0" : null), CultureInfo.CurrentCulture) : value?.ToString();
}
