namespace Vantor;

/// <summary>The data that all cells of <see cref="CarScrollObjects"/> share.</summary>
public class ContextCarsScroll : ContextBase
{
    /// <summary>True while the cars drive from the left to the right, which they do when the player looks at the previous car.</summary>
    public bool AreDrivingRight { get; set; }
}
