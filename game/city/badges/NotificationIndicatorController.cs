namespace Vantor;

/// <summary>Shows indicators at the edge of the screen that point to badges outside the screen.</summary>
public class NotificationIndicatorController : Component
{
    public int maxNumberOfNotifications = 3;

    readonly Listeners listeners = new();
    readonly List<NotificationIndicator> indicators = [];
    readonly List<NotificationIndicator> unusedIndicators = [];
    bool needsUpdate;

    /// <summary>Fades out the indicators while the camera flies. They would slide along the edge of the screen otherwise.</summary>
    CanvasGroup group = null!;

    /// <summary>The seconds for which the player has seen the city's main page while the camera didn't fly.</summary>
    float secondsSinceFlight;

    public SceneObject content = null!;

    protected override void OnCreated()
    {
        group = content.Get<CanvasGroup>() ?? content.Add<CanvasGroup>();
        listeners
            .Add<TriggerNotificationIndicator>(Show)
            .Add<TriggerRemoveNotificationIndicator>(removal => Remove(removal.target))
            .Add<OnTutorialChange>(_ => needsUpdate = true)
            .Add<TriggerChangePage>(_ => needsUpdate = true);
        FloatingSignCanvas.AddSignsMovedListener(World, PlaceIndicators);
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        FloatingSignCanvas.RemoveSignsMovedListener(World, PlaceIndicators);
    }

    /// <summary>Adds an indicator that points to a badge, or updates the one that already does.</summary>
    void Show(TriggerNotificationIndicator request)
    {
        if (!HelperCore.IsFeatureEnabled(FeatureToggle.NOTIFICATION_INDICATOR))
            return;

        var existing = indicators.Find(indicator => indicator.Target == request.target);
        if (existing?.Type == request.notificationType)
        {
            existing.Fill(request);
            return;
        }

        // an indicator of another type has another priority, so it is replaced
        if (existing is not null)
            Remove(request.target);

        // small badges get no indicator
        var canHaveIndicator = LargeBadgeSelector.badgeTypesByPriority.Contains(request.notificationType);
        if (canHaveIndicator)
            AddIndicator(request);
    }

    /// <summary>Adds an indicator that points to a badge. The list is sorted by importance, the most important indicator first.</summary>
    void AddIndicator(TriggerNotificationIndicator request)
    {
        var indicator = TakeUnusedIndicator() ?? NotificationIndicator.Build(content);
        indicator.Fill(request);
        indicators.Add(indicator);
        indicators.Sort(static (first, second) => GetPriorityIndex(first).CompareTo(GetPriorityIndex(second)));
        needsUpdate = true;
    }

    /// <summary>Returns an indicator that was removed earlier, so that it can be used again; null if there is none.</summary>
    NotificationIndicator? TakeUnusedIndicator()
    {
        if (unusedIndicators.Count == 0)
            return null;

        var indicator = unusedIndicators[^1];
        unusedIndicators.Remove(indicator);
        return indicator;
    }

    /// <summary>Returns the place of an indicator's type in the order of priorities. The most important type has index 0.</summary>
    static int GetPriorityIndex(NotificationIndicator indicator) => Array.IndexOf(LargeBadgeSelector.badgeTypesByPriority, indicator.Type);

    /// <summary>Removes the indicator for an object, and keeps it so that it can be used again.</summary>
    void Remove(SceneObject target)
    {
        var indicator = indicators.Find(shown => shown.Target == target);
        if (indicator is null)
            return;

        indicator.Hide();
        unusedIndicators.Add(indicator);
        indicators.Remove(indicator);
        needsUpdate = true;
    }

    protected override void OnLateStep()
    {
        if (needsUpdate)
            PlaceIndicators();
        FadeDuringFlight();
    }

    /// <summary>Fades out the indicators when the camera begins to fly, and shows them again when it has arrived.</summary>
    void FadeDuringFlight()
    {
        const float fadeSeconds = 0.15f;

        // when a page about a building closes, the camera begins to fly a moment later
        const float secondsUntilShown = 0.3f;

        var isCameraFlying = World.Cameras.IsBlending || GameData.Get<RuntimeCameraStateScriptable>().Data.GetCameraState() == CameraState.TARGET;
        var canShow = content.IsActiveSelf && !isCameraFlying;
        secondsSinceFlight = canShow ? secondsSinceFlight + World.Time.DeltaSeconds : 0;

        var alphaChange = World.Time.DeltaSeconds / fadeSeconds;
        if (!content.IsActiveSelf)
            group.Alpha = 0;
        else if (secondsSinceFlight < secondsUntilShown)
            group.Alpha = MathF.Max(0, group.Alpha - alphaChange);
        else
            group.Alpha = MathF.Min(1, group.Alpha + alphaChange);
    }

    /// <summary>
    /// Decides for each badge whether it is shown at its building or by an indicator at the edge of the screen. Runs right after the signs over the buildings
    /// have moved.
    /// </summary>
    void PlaceIndicators()
    {
        needsUpdate = false;

        // only the most important indicators are shown, and none during a tutorial
        var shownCount = HelperCore.HasTutorial() ? 0 : maxNumberOfNotifications;
        for (var index = 0; index < indicators.Count; index++)
        {
            var indicator = indicators[index];
            if (index < shownCount)
                indicator.PlaceOnScreen(indicators, index);
            else
                indicator.Hide();
        }
    }
}
