namespace Vantor.UI;

/// <summary>Finds the parts of an animated progress bar.</summary>
static class FillBarParts
{
    /// <summary>Returns the filled part of the bar, whose colours can change.</summary>
    public static BoxGraphic FindFilledPart(this FillBar bar)
    {
        var track = bar.Object.GetInBranch<BoxGraphic>(withInactive: true)!.Object;
        return track.Find("fill")!.Get<BoxGraphic>()!;
    }
}
