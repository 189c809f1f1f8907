namespace Vantor.UI;

/// <summary>How a number is written.</summary>
public interface IFormart
{
    string FormatNumber(int value);
}

/// <summary>With separators, and never shortened.</summary>
public sealed class DefaultFormat : IFormart
{
    public string FormatNumber(int value) => HelperConvertAndFormat.FormatNumber(value);
}

/// <summary>As a screen wants it.</summary>
public sealed class CustomFormat(Func<int, string> formatFunction) : IFormart
{
    public string FormatNumber(int value) => formatFunction(value);
}
