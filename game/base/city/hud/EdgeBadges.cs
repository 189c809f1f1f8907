namespace Vantor;

/// <summary>Of all that the buttons along the edges count or call new, only the first is red: the others can wait, and say so more quietly.</summary>
sealed class EdgeBadges : Component
{
    static readonly BoxStyle quiet = Theme.Badge with { Fill = Theme.BlueBelow };

    Shape[] badges = [];

    /// <summary>From the most important on.</summary>
    protected override void OnStarted() => badges = [.. Object.GetAllInBranch<Shape>(withInactive: true).Where(static shape => shape.Style == Theme.Badge)];

    protected override void OnStep()
    {
        if (!HelperCore.IsFrameToUpdate())
            return;
        var isFirst = true;
        foreach (var badge in badges)
        {
            // a way that hasn't opened yet has no size
            if (badge.IsDestroyed || !badge.Object.ActiveInHierarchy || badge.Rect.World.IsEmpty)
                continue;
            var style = isFirst ? Theme.Badge : quiet;
            if (badge.Style != style)
                badge.Style = style;
            isFirst = false;
        }
    }
}
