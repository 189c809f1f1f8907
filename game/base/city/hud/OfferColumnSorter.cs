namespace Vantor;

/// <summary>
/// Keeps the higher one of two columns with offers at the edge of the screen, so that there is no gap between the buttons there when an offer disappears.
/// </summary>
public sealed class OfferColumnSorter : Component
{
    /// <summary>Smaller differences come from the distances between the buttons, and not from a missing button.</summary>
    const float MinHeightDifference = 30;

    protected override void OnStep()
    {
        var columnAtEdge = Object.Children[0];
        var otherColumn = Object.Children[1];
        if (otherColumn.Rect!.Height > columnAtEdge.Rect!.Height + MinHeightDifference)
            otherColumn.SetAsFirstSibling();
    }
}
