namespace Vantor.UI;

/// <summary>Shows toasts one after another, each where it may appear, and never while a scene loads.</summary>
public sealed class ToastNotificationController : Component
{
    /// <summary>One more than this many may wait.</summary>
    public const int LIMIT_TOASTS = 3;

    /// <summary>How each kind of toast is shown.</summary>
    public Dictionary<ToastNotificationType, ToastNotificationView> toastsView = [];

    /// <summary>The pages over which toasts come; the others keep them waiting.</summary>
    public HashSet<string> showOn = [];

    readonly List<ToastNotificationData> queueNotifications = [];
    readonly Listeners listeners = new();
    int loadingCount;
    bool isShowingToast;

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    protected override void OnCreated()
    {
        listeners.Add<TriggerToastNotification>(toast => OnTriggerToastNotification(toast.data)).Add<OnLoadingUI>(loading =>
        {
            loadingCount = loading.showingLoadingScreens.Count;
            CheckIfCanShowToasts();
        });
        Pages.OnChangePageEvent += OnChangePage;
        Pages.OnChangePopupEvent += CheckIfCanShowToasts;
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        Pages.OnChangePageEvent -= OnChangePage;
        Pages.OnChangePopupEvent -= CheckIfCanShowToasts;
    }

    void OnChangePage(string _) => CheckIfCanShowToasts();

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
        CheckIfCanShowToasts();
    }

    void CheckIfCanShowToasts()
    {
        if (isShowingToast || loadingCount > 0 || queueNotifications.Count == 0 || !showOn.Contains(Pages.currentPage))
            return;
        isShowingToast = true;
        StartRoutine(Show());
    }

    IEnumerator Show()
    {
        // the news is told before the player's records have it, and new collections need the whole screen
        do
            yield return null;
        while (RuntimeCollectionScriptableData.globalCollectionPageIsOpen);
        var data = queueNotifications[0];
        queueNotifications.RemoveAt(0);
        if (toastsView.GetValueOrDefault(data.toastNotificationType) is { } view && view.IsCurrent(data))
        {
            view.Initialize(data);
            yield return view.ShowToastAsync();
            yield return view.HideToastAsync();
        }
        isShowingToast = false;
        CheckIfCanShowToasts();
    }
}
