using static Vantor.UI.UILoadingScreen;

namespace Tests.Game.Core.Ui;

/// <summary>Opens and closes pages at random without waiting, while they load slowly or fail. In the end, only the page requested last may be open.</summary>
public sealed class RandomPageTests : WorldTest
{
    readonly Dictionary<string, int> visibleCounts = [];
    readonly Dictionary<LoadingScreenType, int> overlayCounts = [];

    public static TheoryData<int> Seeds => [.. Enumerable.Range(0, Environment.GetEnvironmentVariable("LONG_CHECK") is null ? 40 : 2000)];

    [Theory]
    [MemberData(nameof(Seeds))]
    public void Only_the_last_requested_page_and_popup_stay_open_after_random_commands(int seed)
    {
        var random = new Random(seed);
        EventManager.Instance.AddListener<TriggerLoadingUI>(command =>
            overlayCounts[command.loadingType] = overlayCounts.GetValueOrDefault(command.loadingType) + (command.doShow ? 1 : -1));
        new SceneObject("record").Add<PagesController>();
        var pages = AddController<UIPagesController>("page", random);
        var popups = AddController<UIPopupsController>("popup", random);
        StepWorld(2);
        var done = new List<GameEvent>();
        for (var command = 0; command < 25; command++)
        {
            // opens or closes a random page; one of the five page names doesn't exist
            done.Add(random.Next(8) switch
            {
                <= 2 => new TriggerChangePage($"page {random.Next(5)}"),
                3 => new TriggerGoToPreviousPage(),
                <= 5 => new TriggerOpenPopup($"popup {random.Next(5)}", closeCurrentOpenPopup: random.Next(2) == 0),
                _ => new TriggerClosePopup(closeAllPopups: random.Next(4) == 0),
            });
            EventManager.Instance.DispatchEvent(done[^1]);
            StepWorld(random.Next(3) == 0 ? 0 : random.Next(120));
        }

        StepWorld(600);

        var record = GameData.Pages;
        Assert.Equal(pages.currentPage ?? "", record.currentPage);
        string[] wanted = [record.currentPage, record.GetCurrentPopup()];
        UIBasePage[] all = [.. pages.controlledPages, .. popups.controlledPages];
        UIBasePage[] open = [.. all.Where(page => wanted.Contains(page.showOn[0]))];
        var description = string.Join('\n', done);
        Assert.True(open.SequenceEqual(all.Where(static page => page.isPageEnabled)), description);
        Assert.True(open.Select(static page => page.showOn[0]).Order()
            .SequenceEqual(visibleCounts.Where(static pair => pair.Value != 0).Select(static pair => pair.Key).Order()), description);
        Assert.True(overlayCounts.Values.All(static count => count == 0), description);
        Assert.Equal(open.Count(static page => page is UIAddressablePage or CustomUIPageAddressable), World.Assets.UnreleasedHandleCount);
    }

    T AddController<T>(string namePrefix, Random random) where T : UIBaseController, new()
    {
        UIBasePage[] pages =
        [
            Home(0).Add<UIPage>(page => Note(page, 0)),
            Home(1, hasLoader: true).Add<CustomUIPage>(page => Note(page, 1)),
            Home(2).Add<UIAddressablePage>(page => page.assetReference = Content(2)),
            Home(3).Add<CustomUIPageAddressable>(page => (page.assetReference, page.fadeTransition) = (Content(3), random.Next(2) == 0)),
        ];
        for (var index = 0; index < pages.Length; index++)
            pages[index].showOn = [$"{namePrefix} {index}"];
        return new SceneObject("controller").Add<T>(controller => (controller.listenToGlobalEvents, controller.controlledPages) = (true, [.. pages]));

        SceneObject Home(int index, bool hasLoader = false, SceneObject? parent = null)
        {
            var pageObject = new SceneObject($"{namePrefix} {index}", parent, rect: true);
            if (hasLoader)
                pageObject.Add<RandomLoader>(loader => loader.Random = random);
            return pageObject;
        }

        void Note(UIPage page, int index)
        {
            var name = $"{namePrefix} {index}";
            page.onEnterPage.Add(() => visibleCounts[name] = visibleCounts.GetValueOrDefault(name) + 1);
            page.onExitPage.Add(() => visibleCounts[name]--);
        }

        string Content(int index)
        {
            World.Assets.Register($"{namePrefix} {index}", async () =>
            {
                await Wait.Seconds(random.NextSingle());
                return random.Next(10) == 0 ? null : (Func<SceneObject?, SceneObject>)(parent =>
                    Home(index, hasLoader: true, parent).Add<UIPage>(page => Note(page, index)).Object);
            });
            return $"{namePrefix} {index}";
        }
    }

    sealed class RandomLoader : Component, ILoadPage
    {
        public Random Random = null!;

        public async Task Load()
        {
            var fails = Random.Next(12) == 0;
            await Wait.Seconds(Random.NextSingle() * 1.5f);
            if (fails)
                throw new InvalidOperationException("on purpose");
        }
    }
}
