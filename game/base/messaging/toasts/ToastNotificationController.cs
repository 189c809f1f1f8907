namespace Vantor.UI;

/// <summary>Shows toasts one after another, each where it may appear and nothing else asks for the player.</summary>
public sealed class ToastNotificationController : Component
{
    /// <summary>One more than this many may wait.</summary>
    public const int LIMIT_TOASTS = 3;

    /// <summary>Seconds in which the player's records take over the news, and in which what opens by itself goes first.</summary>
    const float BeforeShowing = 0.2f;

    /// <summary>Seconds in which a tap on a toast may still come after it has gone.</summary>
    const float Late = 0.5f;

    /// <summary>How each kind of toast is shown.</summary>
    public Dictionary<ToastNotificationType, ToastNotificationView> toastsView = [];

    /// <summary>The pages over which toasts come; the others keep them waiting.</summary>
    public HashSet<string> showOn = [];

    /// <summary>Lies where toasts are, and keeps what comes too late for one from whatever is below.</summary>
    public SceneObject lateTaps = null!;

    readonly List<ToastNotificationData> queueNotifications = [];
    readonly IQueuePause[] pauses = Kinds.Make<IQueuePause>();
    readonly Listeners listeners = new();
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
            var data = queueNotifications[0];
            queueNotifications.RemoveAt(0);
            if (toastsView.GetValueOrDefault(data.toastNotificationType) is not { } view || !view.IsCurrent(data))
                continue;
            view.Initialize(data);
            isTelling = true;
            StartRoutine(nameof(Tell), Tell(view));
            yield return new WaitUntil(() => !isTelling || !HasRoom);
            StopRoutine(nameof(Tell));
            lateTaps.SetActive(HasRoom);
            yield return view.HideToastAsync();
            yield return new WaitSeconds(Late);
            lateTaps.SetActive(false);
        }
        isShowingToast = false;
    }

    IEnumerator Tell(ToastNotificationView view)
    {
        yield return view.ShowToastAsync();
        isTelling = false;
    }
}
