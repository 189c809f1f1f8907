namespace Vantor;

/// <summary>The data that all cells of <see cref="CarScrollObjects"/> share.</summary>
public class ContextCarsScroll : ContextBase
{
    /// <summary>
    /// True while the carousel moves to the right. The cars are then shown on the other side of the turntable, so that they still drive to the left, with
    /// their front ahead.
    /// </summary>
    public bool IsMirrored { get; set; }
}
