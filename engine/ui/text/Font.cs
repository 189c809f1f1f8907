namespace Engine;

/// <summary>The measurements of a typeface in one weight, for the font size 1.</summary>
public interface IFont
{
    /// <summary>The height of capital letters, as a fraction of the font size.</summary>
    float CapitalHeightPerFontSize { get; }

    float GetLetterWidthPerFontSize(int codePoint);
}
