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

    /// <summary>
    /// Objects that mark the leftmost place for a toast in each row. They are as large as a toast. A toast uses the first row with enough free space.
    /// </summary>
    public SceneObject[] rows = [];

    /// <summary>The toasts that wait until they can be shown.</summary>
    readonly List<ToastNotificationData> queueNotifications = [];
    readonly Listeners listeners = new();

    /// <summary>The objects at the tested point of the screen. Reused, so that no new list is needed for each point.</summary>
    readonly List<SceneObject> objectsAtPoint = [];

    /// <summary>The number of loading screens that are visible now.</summary>
    int loadingCount;

    /// <summary>True while a toast is visible or waits in the queue.</summary>
    bool isShowingToast;

    /// <summary>True if the current page allows toasts and no popup is open.</summary>
    bool PageAllowsToasts => showOn.Contains(GameData.Pages.currentPage) && !GameData.Pages.HasPopupOpen;

    bool CanShow => loadingCount == 0 && PageAllowsToasts && !IPopupBlocker.IsAnyActive && !World.Cameras.IsBlending;

    protected override void OnCreated() => listeners
        .Add<TriggerToastNotification>(toast => OnTriggerToastNotification(toast.data))
        .Add<OnLoadingUI>(loading => loadingCount = loading.showingLoadingScreens.Count);

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Adds a toast to the queue. Does nothing during the first tutorials, so that toasts don't distract the player.</summary>
    void OnTriggerToastNotification(ToastNotificationData data)
    {
        var isInFirstTutorials = HelperCore.CheckTutorial(TutorialStageType.FirstAuction) || HelperCore.CheckTutorial(TutorialStageType.Pawnshop);
        if (isInFirstTutorials)
            return;

        // replaces a waiting toast with the same subject, so that the player only sees the latest progress
        var sameSubjectIndex = queueNotifications.FindIndex(waiting =>
            waiting.toastNotificationType == data.toastNotificationType && waiting.subject == data.subject);
        if (sameSubjectIndex >= 0)
            queueNotifications[sameSubjectIndex] = data;
        else if (queueNotifications.Count <= LIMIT_TOASTS)
            queueNotifications.Add(data);

        if (!isShowingToast)
            StartRoutine(ShowQueuedToasts());
    }

    /// <summary>Shows the waiting toasts one after another, until none is left.</summary>
    IEnumerator ShowQueuedToasts()
    {
        isShowingToast = true;
        while (queueNotifications.Count > 0)
        {
            yield return new WaitUntil(() => CanShow);

            // a popup can open during this delay. The toast then has to wait again
            yield return new WaitSeconds(DelaySeconds);
            if (!CanShow)
                continue;

            var hasFreePlace = MoveToFreePlace();
            if (hasFreePlace)
                yield return ShowNextToast();
            else
                yield return new WaitSeconds(SecondsBetweenSearches);
        }

        isShowingToast = false;
    }

    /// <summary>Removes the first toast from the queue, and shows it if its message is still up to date.</summary>
    IEnumerator ShowNextToast()
    {
        var data = queueNotifications[0];
        queueNotifications.RemoveAt(0);
        var view = toastsView.GetValueOrDefault(data.toastNotificationType);
        if (view is not null && view.IsUpToDate(data))
            yield return ShowAndHideToast(view, data);
    }

    /// <summary>Shows a toast for some seconds. Hides it earlier if another page opens, or if a large object appears under it.</summary>
    IEnumerator ShowAndHideToast(ToastNotificationView view, ToastNotificationData data)
    {
        view.Initialize(data);
        var showing = StartRoutine(view.ShowToastAsync());
        var coversLargeObject = false;
        while (!coversLargeObject)
        {
            yield return null;
            if (showing.IsDone || !PageAllowsToasts)
                break;

            // this search takes long, so it isn't made in each frame
            coversLargeObject = HelperCore.IsFrameToUpdate() && CoversLargeObject();
        }

        StopRoutine(showing);

        // the toast appears again later at another place
        if (coversLargeObject)
            queueNotifications.Insert(0, data);
        yield return HideToast(view);
    }

    IEnumerator HideToast(ToastNotificationView view)
    {
        // late taps on the toast must not press what is below it
        if (PageAllowsToasts)
            TapShield.CoverArea(toastArea.Rect!.WorldBounds, view.exitDuration + LateTapSeconds);
        yield return view.HideToastAsync();
        yield return new WaitSeconds(LateTapSeconds);
    }

    /// <summary>Returns whether the visible toast covers an object that is more than twice as high as the toast.</summary>
    bool CoversLargeObject()
    {
        var toastBounds = toastArea.Rect!.WorldBounds;
        return FindObstacle(toastBounds)?.Height > 2 * toastBounds.Height;
    }

    /// <summary>Moves the toasts into the first row with enough free space, as far to the left as possible. Returns false if no row has enough space.</summary>
    bool MoveToFreePlace()
    {
        foreach (var row in rows)
        {
            var freePlace = FindFreePlace(leftmostPlace: row.Rect!.WorldBounds);
            if (freePlace is null)
                continue;

            var distance = freePlace.Value.Min - toastArea.Rect!.WorldBounds.Min;
            toastArea.Position += new Vector3(distance, 0);
            return true;
        }

        return false;
    }

    /// <summary>Returns the first free place for a toast in a row, from the left to the right. Returns null if there is none.</summary>
    /// <param name="leftmostPlace">The place at the left end of the row. It is as large as a toast.</param>
    Box2? FindFreePlace(Box2 leftmostPlace)
    {
        var place = leftmostPlace;
        while (place.Max.X < World.Ui.ScreenSizeInPixels.X)
        {
            var obstacle = FindObstacle(place);
            if (obstacle is null)
                return place;

            // continues to the right of the obstacle
            var nextCorner = place.Min with { X = obstacle.Value.Max.X + ObstacleDistance };
            place = Box2.FromSize(nextCorner, place.Size);
        }

        return null;
    }

    /// <summary>Returns the bounds of the rightmost object in this area that a toast would cover, or null if there is none.</summary>
    Box2? FindObstacle(Box2 area)
    {
        // the tested points form a grid, which must be fine enough to find even the smallest icon
        const int lastColumn = 21, lastRow = 3;

        // begins at the right, so that the first object found is the rightmost one
        for (var column = lastColumn; column >= 0; column--)
            for (var row = 0; row <= lastRow; row++)
            {
                var point = area.Min + area.Size * new Vector2((float)column / lastColumn, (float)row / lastRow);
                if (FindObstacleAt(point) is { } obstacle)
                    return obstacle;
            }

        return null;
    }

    /// <summary>Returns the bounds of the topmost object at a point, or null if there is only the background. Ignores toasts.</summary>
    Box2? FindObstacleAt(Vector2 point)
    {
        World.Ui.Input.FindElementsAt(point, objectsAtPoint);
        var topmostObject = objectsAtPoint.Find(static element => element.GetInParents<ToastNotificationView>() is null);
        if (topmostObject?.Rect is null)
            return null;

        var bounds = topmostObject.Rect.WorldBounds;
        return IsBackground(bounds) ? null : bounds;
    }

    /// <summary>Returns whether an object is only background, because it takes up at least half of the screen's width and height.</summary>
    bool IsBackground(Box2 bounds)
    {
        var screen = World.Ui.ScreenSizeInPixels;
        return bounds.Height >= screen.Y / 2 && bounds.Width >= screen.X / 2;
    }
}
