namespace Vantor;

/// <summary>Colours the most important notification badge on the city page's buttons red. All other badges get a quieter colour.</summary>
sealed class CityButtonBadgeHighlighter : Component
{
    static readonly BoxStyle quietStyle = Theme.Badge with { FillColour = Theme.BlueBottom };

    BoxGraphic[] badges = [];

    /// <summary>Collects the badges of all buttons. The order of the buttons is also the order of their importance.</summary>
    protected override void OnStarted() =>
        badges = [.. Object.GetAllInBranch<BoxGraphic>(withInactive: true).Where(static shape => shape.Style == Theme.Badge)];

    protected override void OnStep()
    {
        // the badges needn't be checked in each frame
        if (!HelperCore.IsFrameToUpdate())
            return;

        // the badges are in the order of their importance, so the first visible one is the most important
        var isMostImportant = true;
        foreach (var badge in badges)
        {
            // the badges of hidden buttons have no size
            var isVisible = !badge.IsDestroyed && badge.Object.IsActiveInHierarchy && !badge.Rect.WorldBounds.IsEmpty;
            if (!isVisible)
                continue;

            var style = isMostImportant ? Theme.Badge : quietStyle;
            if (badge.Style != style)
                badge.Style = style;
            isMostImportant = false;
        }
    }
}
