namespace Vantor;

/// <summary>Shows arrows at the edge of the screen that point to badges outside the screen.</summary>
public class NotificationIndicatorController : Component
{
    public int maxNumberOfNotifications = 3;

    readonly Listeners listeners = new();
    readonly List<NotificationIndicator> indicators = [];
    readonly List<NotificationIndicator> unusedIndicators = [];
    bool needsUpdate;

    public SceneObject content = null!;

    protected override void OnCreated()
    {
        listeners.Add<TriggerNotificationIndicator>(Show).Add<TriggerRemoveNotificationIndicator>(e => Remove(e.target))
            .Add<OnTutorialChange>(_ => needsUpdate = true).Add<TriggerChangePage>(_ => needsUpdate = true);
        FloatingSignCanvas.AddSignsMovedListener(World, PlaceIndicators);
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        FloatingSignCanvas.RemoveSignsMovedListener(World, PlaceIndicators);
    }

    void Show(TriggerNotificationIndicator request)
    {
        if (!HelperCore.IsFeatureEnabled(FeatureToggle.NOTIFICATION_INDICATOR))
            return;

        var existing = indicators.Find(one => one.Target == request.target);
        if (existing?.Type == request.notificationType)
        {
            existing.Fill(request);
            return;
        }

        if (existing is not null)
            Remove(request.target);
        if (!LargeBadgeSelector.badgeTypesByPriority.Contains(request.notificationType))
            return;

        var indicator = unusedIndicators.Count > 0 ? unusedIndicators[^1] : NotificationIndicator.Build(content);
        unusedIndicators.Remove(indicator);
        indicator.Fill(request);
        indicators.Add(indicator);
        indicators.Sort(static (one, other) => Array.IndexOf(LargeBadgeSelector.badgeTypesByPriority, one.Type)
            .CompareTo(Array.IndexOf(LargeBadgeSelector.badgeTypesByPriority, other.Type)));
        needsUpdate = true;
    }

    void Remove(SceneObject target)
    {
        var index = indicators.FindIndex(one => one.Target == target);
        if (index < 0)
            return;

        indicators[index].Hide();
        unusedIndicators.Add(indicators[index]);
        indicators.RemoveAt(index);
        needsUpdate = true;
    }

    protected override void OnLateStep()
    {
        if (needsUpdate)
            PlaceIndicators();
    }

    /// <summary>
    /// Decides for each badge whether it is shown at its building or by an arrow at the edge of the screen. Runs right after the signs over the buildings have
    /// moved.
    /// </summary>
    void PlaceIndicators()
    {
        needsUpdate = false;
        var areHidden = HelperCore.HasTutorial();
        for (var index = 0; index < indicators.Count; index++)
            if (areHidden || index >= maxNumberOfNotifications)
                indicators[index].Hide();
            else
                indicators[index].PlaceOnScreen(indicators, index);
    }
}
