namespace Vantor.UI;

/// <summary>Popup that shows the latest issue of the newspaper "The Hammer", which spins onto the screen. Earlier issues hang beside it.</summary>
public sealed partial class PopupNews : Component
{
    public const string PageName = "IN_NEWS";

    const string SEEN_NEWS_KEY = "seen_news";
    const float SpinSeconds = 0.75f, SpinTurns = 2.5f, FinalAngle = -1.5f;

    public UIPage thisPage = null!;
    public SceneObject entriesParent = null!, openNewspaper = null!;
    public NewsEntry newsContent = null!;
    public WebImagePreloader webImagePreloader = null!;
    public NewsEntry? selectedEntry;
    public readonly List<NewsEntry> entries = [];

    public static List<NewsData> ActiveNews => DataContainers.Get<SettingsNewsConfigScriptable>().Data
        .GetActiveNews(DataContainers.Get<RuntimePlayerStatusScriptable>().Data.level, GameTimeController.GetServerCurrentTime());

    static List<string> SeenNews => PlayerPrefs.GetObject<List<string>>(SEEN_NEWS_KEY, []);

    public static bool HasUnseenNews => ActiveNews.Select(static one => one.id).Except(SeenNews).Any();

    protected override void OnStarted() => StartRoutine(QueueIfUnseen());

    IEnumerator QueueIfUnseen()
    {
        yield return new WaitUntil(static () => DataContainers.Get<RuntimeCityReferencesScriptable>().Data.isCityLoaded);
        var opening = World.GetSingleton<NewspaperPopupState>();
        if (opening.alreadyQueuedOpening || !HasUnseenNews || !DataContainers.Get<RuntimePlayerConfigsScriptable>().Data.enabledStartOfSessionPopups
            || DataContainers.Get<RuntimePlayerTutorialScriptable>().Data.currentTutorial != TutorialStageType.None)
            yield break;
        opening.alreadyQueuedOpening = true;
        EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(PageName, canAccumulate: false));
    }

    static void StoreSeenNews(List<NewsData> news) => PlayerPrefs.SetObject(SEEN_NEWS_KEY, news.ConvertAll(static one => one.id));

    public void FillView()
    {
        var seen = SeenNews;
        var published = ActiveNews;
        entries.ForEach(static entry => entry.Object.Destroy());
        entries.Clear();
        selectedEntry = null;
        foreach (var news in published)
        {
            var entry = BuildSmallNewspaper(entriesParent);
            entries.Add(entry);
            entry.Fill(news, showNotice: !seen.Contains(news.id));
            entry.SetSelected(false);
            if (selectedEntry is null)
                SelectEntry(entry).Forget();
        }

        StoreSeenNews(published);
        StartRoutine("spin", SpinIn());
    }

    public async Task SelectEntry(NewsEntry entry)
    {
        selectedEntry?.SetSelected(false);
        selectedEntry = entry;
        entry.SetSelected(true);
        var news = entry.newsData!;
        newsContent.Fill(news, showNotice: false);
        if (!NewsEntry.IsWebAddress(news.image))
            return;

        var picture = await webImagePreloader.PreloadTexture(news.image);

        // ignores the picture if the player has selected another newspaper while it was loaded
        if (!IsDestroyed && selectedEntry == entry)
            newsContent.SetTexture(picture);
    }

    void OpenEntry(NewsEntry entry)
    {
        if (entry == selectedEntry)
            return;

        HelperCore.TriggerAudio("paper_turn");
        SelectEntry(entry).Forget();
        openNewspaper.TweenRotationSwing(new(0, 0, 1.5f), 0.25f);
    }

    IEnumerator SpinIn()
    {
        HelperCore.TriggerAudio("paper_spin");
        for (var time = 0f; time < SpinSeconds; time += World.Time.DeltaSeconds)
        {
            var progress = time / SpinSeconds;
            openNewspaper.LocalScale = new(MathF.Max(0.04f, progress * progress));
            openNewspaper.LocalEulerAngles = new(0, 0, FinalAngle + (1 - progress) * SpinTurns * 360);
            yield return null;
        }

        openNewspaper.LocalScale = Vector3.One;
        openNewspaper.LocalEulerAngles = new(0, 0, FinalAngle);
        HelperCore.TriggerAudio("paper_slap");
        openNewspaper.TweenRotationSwing(new(0, 0, 2), 0.3f);
    }

    void OnExitPage() => webImagePreloader.DespawnEntries();

    static void ClosePopup() => Send(new TriggerClosePopup());

    /// <summary>Remembers whether the newspaper has already opened by itself since the game was started.</summary>
    public sealed class NewspaperPopupState
    {
        public bool alreadyQueuedOpening;
    }

    sealed class NewsOneTimeHints : IOneTimeHints
    {
        public void MarkAllHintsAsSeen() => PopupNews.StoreSeenNews(ActiveNews);
    }
}
