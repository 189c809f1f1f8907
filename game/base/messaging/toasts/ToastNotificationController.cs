namespace Vantor.UI;

/// <summary>
/// Shows toasts, which are small messages, one after another. They appear only on certain pages, and while nothing else needs the player's attention.
/// </summary>
public sealed class ToastNotificationController : Component
{
    /// <summary>A new toast is discarded if more than this many are already waiting.</summary>
    public const int LIMIT_TOASTS = 3;

    /// <summary>Seconds before a toast appears. In this time the player's records are updated, and popups that open by themselves can appear first.</summary>
    const float DelaySeconds = 0.2f;

    /// <summary>Seconds after a toast has disappeared in which taps at its place are ignored, because they were meant for the toast.</summary>
    const float LateTapSeconds = 0.5f;

    /// <summary>Seconds between two searches for a free place on the screen where a toast can appear.</summary>
    const float SecondsBetweenSearches = 1;

    /// <summary>The distance between a toast and the object to its left.</summary>
    const float ObstacleDistance = 8;

    /// <summary>The view for each type of toast.</summary>
    public Dictionary<ToastNotificationType, ToastNotificationView> toastsView = [];

    /// <summary>The pages on which toasts can appear. On all other pages they have to wait.</summary>
    public HashSet<string> showOn = [];

    /// <summary>The object that contains the toasts. It moves to a free part of the screen.</summary>
    public SceneObject toastArea = null!;

    /// <summary>Objects that mark the left ends of the rows in which toasts can appear. A toast uses the first row with enough free space.</summary>
    public SceneObject[] rows = [];

    readonly List<ToastNotificationData> queueNotifications = [];
    readonly Listeners listeners = new();
    readonly List<SceneObject> hits = [];
    int loadingCount;
    bool isShowingToast, isToastVisible;

    /// <summary>True if the current page allows toasts and no popup is open.</summary>
    bool PageAllowsToasts => showOn.Contains(GameData.Pages.currentPage) && !GameData.Pages.HasPopupOpen;

    bool CanShow => loadingCount == 0 && PageAllowsToasts && !IPopupBlocker.IsAnyActive;

    protected override void OnCreated() => listeners
        .Add<TriggerToastNotification>(toast => OnTriggerToastNotification(toast.data))
        .Add<OnLoadingUI>(loading => loadingCount = loading.showingLoadingScreens.Count);

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Adds a toast to the queue. Does nothing during the first tutorials, so that toasts don't distract the player.</summary>
    void OnTriggerToastNotification(ToastNotificationData data)
    {
        if (HelperCore.CheckTutorial(TutorialStageType.FirstAuction) || HelperCore.CheckTutorial(TutorialStageType.Pawnshop))
            return;

        // replaces a waiting toast with the same subject, so that the player only sees the latest progress
        if (queueNotifications.FindIndex(waiting => waiting.toastNotificationType == data.toastNotificationType
            && waiting.subject == data.subject) is >= 0 and var index)
            queueNotifications[index] = data;
        else if (queueNotifications.Count <= LIMIT_TOASTS)
            queueNotifications.Add(data);
        if (!isShowingToast)
            StartRoutine(ShowQueuedToasts());
    }

    IEnumerator ShowQueuedToasts()
    {
        isShowingToast = true;
        while (queueNotifications.Count > 0)
        {
            yield return new WaitUntil(() => CanShow);
            yield return new WaitSeconds(DelaySeconds);
            if (!CanShow)
                continue;
            if (!MoveToFreePlace())
            {
                yield return new WaitSeconds(SecondsBetweenSearches);
                continue;
            }

            var data = queueNotifications[0];
            queueNotifications.RemoveAt(0);
            if (toastsView.GetValueOrDefault(data.toastNotificationType) is not { } view || !view.IsUpToDate(data))
                continue;
            view.Initialize(data);
            isToastVisible = true;
            StartRoutine(nameof(ShowToast), ShowToast(view));
            var isInTheWay = false;
            yield return new WaitUntil(() => !isToastVisible || !PageAllowsToasts
                || (isInTheWay = HelperCore.IsFrameToUpdate() && FindObstacle(toastArea.Rect!.WorldBounds)?.Height > 2 * toastArea.Rect.WorldBounds.Height));
            StopRoutine(nameof(ShowToast));

            // if a large object has appeared under the toast, the toast is shown again later at another place
            if (isInTheWay)
                queueNotifications.Insert(0, data);
            if (PageAllowsToasts)
                TapShield.CoverArea(toastArea.Rect!.WorldBounds, view.exitDuration + LateTapSeconds);
            yield return view.HideToastAsync();
            yield return new WaitSeconds(LateTapSeconds);
        }

        isShowingToast = false;
    }

    /// <summary>Moves the toasts into the first row with enough free space, as far to the left as possible. Returns false if no row has enough space.</summary>
    bool MoveToFreePlace()
    {
        foreach (var row in rows)
            for (var area = row.Rect!.WorldBounds; area.Max.X < World.Ui.ScreenSizeInPixels.X;)
            {
                if (FindObstacle(area) is not { } obstacle)
                {
                    toastArea.Position += new Vector3(area.Min - toastArea.Rect!.WorldBounds.Min, 0);
                    return true;
                }

                area = Box2.FromSize(area.Min with { X = obstacle.Max.X + ObstacleDistance }, area.Size);
            }

        return false;
    }

    /// <summary>
    /// Returns the bounds of the rightmost object in this area that the player could tap, or null if there is none. Ignores objects that are wider and higher
    /// than half the screen, because they are only background.
    /// </summary>
    Box2? FindObstacle(Box2 area)
    {
        // the tested points form a grid, which must be fine enough to find even the smallest icon
        const int columns = 21, rows = 3;
        for (var column = columns; column >= 0; column--)
            for (var row = 0; row <= rows; row++)
            {
                World.Ui.Input.FindElementsAt(area.Min + area.Size * new Vector2((float)column / columns, (float)row / rows), hits);
                if (hits.Find(static hit => hit.GetInParents<ToastNotificationView>() is null) is { Rect: { } obstacle }
                    && (obstacle.WorldBounds.Height < World.Ui.ScreenSizeInPixels.Y / 2 || obstacle.WorldBounds.Width < World.Ui.ScreenSizeInPixels.X / 2))
                    return obstacle.WorldBounds;
            }

        return null;
    }

    IEnumerator ShowToast(ToastNotificationView view)
    {
        yield return view.ShowToastAsync();
        isToastVisible = false;
    }
}
