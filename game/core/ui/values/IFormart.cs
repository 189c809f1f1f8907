namespace Vantor.UI;

/// <summary>Formats numbers.</summary>
public interface IFormart
{
    string FormatNumber(int value);
}

/// <summary>Formats numbers with thousands separators, without abbreviating them.</summary>
public sealed class DefaultFormat : IFormart
{
    public string FormatNumber(int value) => HelperConvertAndFormat.FormatNumber(value);
}

/// <summary>Formats numbers with a given function.</summary>
public sealed class CustomFormat(Func<int, string> formatFunction) : IFormart
{
    public string FormatNumber(int value) => formatFunction(value);
}
