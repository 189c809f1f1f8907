namespace Vantor.UI;

/// <summary>Popup that shows the latest issue of the newspaper "The Hammer", which spins onto the screen. Earlier issues hang beside it.</summary>
public sealed partial class PopupNews : Component
{
    public const string PageName = "IN_NEWS";

    const string SEEN_NEWS_KEY = "seen_news";
    const float SpinSeconds = 0.75f, SpinTurns = 2.5f, FinalAngle = -1.5f, SpinOutSeconds = 0.4f;

    /// <summary>The scale of the newspaper at the start of its way onto the screen.</summary>
    const float MinScale = 0.04f;

    public UIPage thisPage = null!;

    /// <summary>The object in which the small newspapers hang.</summary>
    public SceneObject entriesParent = null!;
    public SceneObject openNewspaper = null!;

    /// <summary>The area of the open newspaper, with the cross at its corner.</summary>
    SceneObject crossLayer = null!;

    /// <summary>The texts and the picture of <see cref="openNewspaper"/>.</summary>
    public NewsEntry newsContent = null!;
    public WebImagePreloader webImagePreloader = null!;

    /// <summary>The small newspaper whose issue is open.</summary>
    public NewsEntry? selectedEntry;

    /// <summary>All small newspapers, one for each issue.</summary>
    public readonly List<NewsEntry> entries = [];

    /// <summary>The issues that the player can read now, the latest first.</summary>
    public static List<NewsData> ActiveNews => GameData.Get<SettingsNewsConfigScriptable>().Data
        .GetActiveNews(GameData.PlayerStatus.level, GameTimeController.GetServerCurrentTime());

    /// <summary>The ids of the issues that were available when the player last opened the popup.</summary>
    static List<string> SeenNews => PlayerPrefs.GetObject<List<string>>(SEEN_NEWS_KEY, []);

    public static bool HasUnseenNews => ActiveNews.Select(static news => news.id).Except(SeenNews).Any();

    protected override void OnStarted() => StartRoutine(QueueIfUnseen());

    /// <summary>Lets the popup open by itself if there is a new issue, but only once after each start of the game.</summary>
    IEnumerator QueueIfUnseen()
    {
        yield return new WaitUntil(static () => GameData.City.isCityLoaded);

        // this state remains when the popup is built again together with the city
        var popupState = World.GetSingleton<NewspaperPopupState>();
        if (popupState.alreadyQueuedOpening || !HasUnseenNews)
            yield break;

        var canPopupsOpenByThemselves = GameData.PlayerConfigs.enabledStartOfSessionPopups;
        var isInTutorial = GameData.Get<RuntimePlayerTutorialScriptable>().Data.currentTutorial != TutorialStageType.None;
        if (!canPopupsOpenByThemselves || isInTutorial)
            yield break;

        popupState.alreadyQueuedOpening = true;
        EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(PageName, canAccumulate: false));
    }

    static void StoreSeenNews(List<NewsData> news) => PlayerPrefs.SetObject(SEEN_NEWS_KEY, news.ConvertAll(static issue => issue.id));

    /// <summary>Called when the popup opens. Hangs up a small newspaper for each issue, and opens the latest one.</summary>
    public void FillView()
    {
        entries.ForEach(static entry => entry.Object.Destroy());
        entries.Clear();
        selectedEntry = null;

        var seenNewsIds = SeenNews;
        var activeNews = ActiveNews;
        foreach (var news in activeNews)
        {
            var entry = BuildSmallNewspaper(entriesParent);
            entry.Fill(news, isNew: !seenNewsIds.Contains(news.id));
            entry.SetSelected(false);
            entries.Add(entry);
        }

        if (entries.Count > 0)
            SelectEntry(entries[0]).Forget();

        StoreSeenNews(activeNews);
        StartRoutine("spin", SpinIn());
    }

    /// <summary>Shows the issue of a small newspaper in the large open one. Its picture follows later if it comes from the web.</summary>
    public async Task SelectEntry(NewsEntry entry)
    {
        selectedEntry?.SetSelected(false);
        selectedEntry = entry;
        entry.SetSelected(true);

        var news = entry.newsData!;
        newsContent.Fill(news, isNew: false);
        if (!NewsEntry.IsWebAddress(news.image))
            return;

        var picture = await webImagePreloader.PreloadTexture(news.image);

        // ignores the picture if the player has selected another newspaper while it was loaded
        if (!IsDestroyed && selectedEntry == entry)
            newsContent.SetTexture(picture);
    }

    /// <summary>Called when the player taps a small newspaper.</summary>
    void OpenEntry(NewsEntry entry)
    {
        if (entry == selectedEntry)
            return;

        HelperCore.TriggerAudio("paper_turn");
        SelectEntry(entry).Forget();

        // the newspaper doesn't tremble while it still spins onto the screen
        var isSpinning = openNewspaper.LocalScale != Vector3.One;
        if (!isSpinning)
            openNewspaper.TweenRotationSwing(new(0, 0, 1.5f), 0.25f);
    }

    /// <summary>Lets the open newspaper spin and grow until it lies on the screen, a little tilted.</summary>
    IEnumerator SpinIn()
    {
        HelperCore.TriggerAudio("paper_spin");

        // the cross is too small to be seen until the newspaper lies still, but already reacts to the back key
        crossLayer.LocalScale = new(MinScale);
        for (var time = 0f; time < SpinSeconds; time += World.Time.DeltaSeconds)
        {
            ShowSpin(progress: time / SpinSeconds);
            yield return null;
        }

        ShowSpin(progress: 1);

        // the popup may already be closed again
        if (!thisPage.isPageEnabled)
            yield break;

        // the cross appears at the corner of the newspaper, which lands with a slap and trembles for a moment
        crossLayer.LocalScale = Vector3.One;
        HelperCore.TriggerAudio("paper_slap");
        openNewspaper.TweenRotationSwing(new(0, 0, 2), 0.3f);
    }

    /// <summary>Lets the open newspaper spin away in the same way as it came, but faster.</summary>
    IEnumerator SpinOut()
    {
        for (var time = 0f; time < SpinOutSeconds; time += World.Time.DeltaSeconds)
        {
            ShowSpin(progress: 1 - time / SpinOutSeconds);
            yield return null;
        }
    }

    /// <summary>Shows the open newspaper at one moment of its way onto the screen. It grows, and spins slower and slower.</summary>
    void ShowSpin(float progress)
    {
        openNewspaper.LocalScale = new(MathF.Max(MinScale, progress * progress));

        var remainingTurns = (1 - progress) * (1 - progress) * SpinTurns;
        openNewspaper.LocalEulerAngles = new(0, 0, FinalAngle + remainingTurns * 360);
    }

    void OnExitPage()
    {
        webImagePreloader.DespawnEntries();
        StartRoutine("spin", SpinOut());
    }

    static void ClosePopup() => Send(new TriggerClosePopup());

    /// <summary>Remembers whether the newspaper has already opened by itself since the game was started.</summary>
    public sealed class NewspaperPopupState
    {
        public bool alreadyQueuedOpening;
    }

    /// <summary>Marks the current issues as seen on a device that the player hasn't used before. Only later issues then open by themselves.</summary>
    sealed class NewsOneTimeHints : IOneTimeHints
    {
        public void MarkAllHintsAsSeen() => StoreSeenNews(ActiveNews);
    }
}
