namespace Vantor;

/// <summary>Colours only the most important badge on the edge buttons red, and the others in a quieter colour.</summary>
sealed class EdgeBadgeHighlighter : Component
{
    static readonly BoxStyle quietStyle = Theme.Badge with { Fill = Theme.BlueBelow };

    BoxGraphic[] badges = [];

    /// <summary>Collects the badges, the most important first.</summary>
    protected override void OnStarted() =>
        badges = [.. Object.GetAllInBranch<BoxGraphic>(withInactive: true).Where(static shape => shape.Style == Theme.Badge)];

    protected override void OnStep()
    {
        if (!HelperCore.IsFrameToUpdate())
            return;
        var isFirst = true;
        foreach (var badge in badges)
        {
            // buttons of features that aren't open yet have no size
            if (badge.IsDestroyed || !badge.Object.ActiveInHierarchy || badge.Rect.WorldBounds.IsEmpty)
                continue;
            var style = isFirst ? Theme.Badge : quietStyle;
            if (badge.Style != style)
                badge.Style = style;
            isFirst = false;
        }
    }
}
