namespace Engine;

/// <summary>The measures of a typeface in one weight, for letters of size 1.</summary>
public interface IFont
{
    /// <summary>From the baseline up to the top of capitals.</summary>
    float CapHeight { get; }

    float Advance(int letter);
}
