namespace Vantor.UI;

/// <summary>Shows toasts one after another, each where it may appear and nothing else asks for the player.</summary>
public sealed class ToastNotificationController : Component
{
    /// <summary>One more than this many may wait.</summary>
    public const int LIMIT_TOASTS = 3;

    /// <summary>Seconds in which the player's records take over the news, and in which what opens by itself goes first.</summary>
    const float BeforeShowing = 0.2f;

    /// <summary>Seconds in which a tap on a toast may still come after it has gone; that isn't meant for whatever is below.</summary>
    const float Late = 0.5f;

    /// <summary>Seconds until it looks again for room, and how far it keeps from what it makes way for.</summary>
    const float BetweenLooks = 1, Apart = 8;

    /// <summary>How each kind of toast is shown.</summary>
    public Dictionary<ToastNotificationType, ToastNotificationView> toastsView = [];

    /// <summary>The pages over which toasts come; the others keep them waiting.</summary>
    public HashSet<string> showOn = [];

    /// <summary>Where toasts are.</summary>
    public SceneObject place = null!;

    /// <summary>Where a row of free places begins: the first one that has room takes the next toast.</summary>
    public SceneObject[] rows = [];

    readonly List<ToastNotificationData> queueNotifications = [];
    readonly IQueuePause[] pauses = Kinds.Make<IQueuePause>();
    readonly Listeners listeners = new();
    readonly List<SceneObject> hits = [];
    int loadingCount;
    bool isShowingToast, isTelling;

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    /// <summary>Neither a window nor a page with other things in this place is open.</summary>
    bool HasRoom => showOn.Contains(Pages.currentPage) && !Pages.HasPopupOpen;

    bool CanShow => loadingCount == 0 && HasRoom && !Array.Exists(pauses, static pause => pause.IsOn);

    protected override void OnCreated() => listeners
        .Add<TriggerToastNotification>(toast => OnTriggerToastNotification(toast.data))
        .Add<OnLoadingUI>(loading => loadingCount = loading.showingLoadingScreens.Count);

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Whoever learns the first steps is told by the guide alone.</summary>
    void OnTriggerToastNotification(ToastNotificationData data)
    {
        if (HelperCore.CheckTutorial(TutorialStageType.FirstAuction) || HelperCore.CheckTutorial(TutorialStageType.Pawnshop))
            return;
        // what goes on while it waits is told once, as it is by then
        if (queueNotifications.FindIndex(waiting => waiting.toastNotificationType == data.toastNotificationType && waiting.subject == data.subject) is >= 0 and var known)
            queueNotifications[known] = data;
        else if (queueNotifications.Count <= LIMIT_TOASTS)
            queueNotifications.Add(data);
        if (!isShowingToast)
            StartRoutine(Show());
    }

    IEnumerator Show()
    {
        isShowingToast = true;
        while (queueNotifications.Count > 0)
        {
            yield return new WaitUntil(() => CanShow);
            yield return new WaitSeconds(BeforeShowing);
            if (!CanShow)
                continue;
            if (!FindRoom())
            {
                yield return new WaitSeconds(BetweenLooks);
                continue;
            }
            var data = queueNotifications[0];
            queueNotifications.RemoveAt(0);
            if (toastsView.GetValueOrDefault(data.toastNotificationType) is not { } view || !view.IsCurrent(data))
                continue;
            view.Initialize(data);
            isTelling = true;
            StartRoutine(nameof(Tell), Tell(view));
            var isInTheWay = false;
            yield return new WaitUntil(() => !isTelling || !HasRoom || (isInTheWay = HelperCore.IsFrameToUpdate() && FindThing(place.Rect!.World)?.Height > 2 * place.Rect.World.Height));
            StopRoutine(nameof(Tell));
            // a card has come up there, and no sign that only passes: it is told beside that, or later
            if (isInTheWay)
                queueNotifications.Insert(0, data);
            if (HasRoom)
                TapShield.Over(place.Rect!.World, view.exitDuration + Late);
            yield return view.HideToastAsync();
            yield return new WaitSeconds(Late);
        }
        isShowingToast = false;
    }

    /// <summary>Beside whatever the player could tap just now, as far to the left as there is room.</summary>
    bool FindRoom()
    {
        foreach (var row in rows)
            for (var room = row.Rect!.World; room.Max.X < World.Ui.ScreenSize.X;)
            {
                if (FindThing(room) is not { } thing)
                {
                    place.Position += new Vector3(room.Min - place.Rect!.World.Min, 0);
                    return true;
                }
                room = Box2.FromSize(room.Min with { X = thing.Max.X + Apart }, room.Size);
            }
        return false;
    }

    /// <summary>The last thing from the left that lies there. What is more than half as wide and high as the screen is the ground of a page.</summary>
    Box2? FindThing(Box2 room)
    {
        // the smallest signs are no wider than the steps
        const int columns = 21, rows = 3;
        for (var column = columns; column >= 0; column--)
            for (var row = 0; row <= rows; row++)
            {
                World.Ui.Pointers.RaycastAll(room.Min + room.Size * new Vector2((float)column / columns, (float)row / rows), hits);
                if (hits.Find(static one => one.GetInParents<ToastNotificationView>() is null) is { Rect: { } thing } && (thing.World.Height < World.Ui.ScreenSize.Y / 2 || thing.World.Width < World.Ui.ScreenSize.X / 2))
                    return thing.World;
            }
        return null;
    }

    IEnumerator Tell(ToastNotificationView view)
    {
        yield return view.ShowToastAsync();
        isTelling = false;
    }
}
