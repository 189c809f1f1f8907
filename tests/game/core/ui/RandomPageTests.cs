using static Vantor.UI.UILoadingScreen;

namespace Tests.Game.Core.Ui;

/// <summary>Opens and closes pages at random without waiting, while they load slowly or fail. In the end, only the page requested last may be open.</summary>
public sealed class RandomPageTests : WorldTest
{
    /// <summary>For each page: 1 while it is visible, 0 while it is hidden.</summary>
    readonly Dictionary<string, int> visibleCounts = [];

    /// <summary>For each kind of loading overlay: how many requests to show it haven't ended yet.</summary>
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

        var sentCommands = new List<GameEvent>();
        for (var count = 0; count < 25; count++)
        {
            var command = CreateRandomCommand(random);
            sentCommands.Add(command);
            EventManager.Instance.DispatchEvent(command);
            StepWorld(random.Next(3) == 0 ? 0 : random.Next(120));
        }

        // all pages have finished loading by now
        StepWorld(600);

        // the names "page 4" and "popup 4" belong to no page, so there can be fewer than two expected pages
        Assert.Equal(pages.currentPage ?? "", GameData.Pages.currentPage);
        string[] expectedNames = [GameData.Pages.currentPage, GameData.Pages.GetCurrentPopup()];
        UIBasePage[] allPages = [.. pages.controlledPages, .. popups.controlledPages];
        UIBasePage[] expectedPages = [.. allPages.Where(page => expectedNames.Contains(page.showOn[0]))];

        var openPages = allPages.Where(static page => page.isPageEnabled);
        var visibleNames = visibleCounts.Where(static pair => pair.Value != 0).Select(static pair => pair.Key);

        // exactly the expected pages may be open and visible, and no loading overlay may be left
        var description = string.Join('\n', sentCommands);
        Assert.True(expectedPages.SequenceEqual(openPages), description);
        Assert.True(expectedPages.Select(static page => page.showOn[0]).Order().SequenceEqual(visibleNames.Order()), description);
        Assert.True(overlayCounts.Values.All(static count => count == 0), description);

        // the content of closed pages has been released
        var pagesWithContent = expectedPages.Count(static page => page is UIAddressablePage or CustomUIPageAddressable);
        Assert.Equal(pagesWithContent, World.Assets.UnreleasedHandleCount);
    }

    /// <summary>Opens or closes a random page or popup. One of the five names doesn't exist.</summary>
    static GameEvent CreateRandomCommand(Random random) => random.Next(8) switch
    {
        <= 2 => new TriggerChangePage($"page {random.Next(5)}"),
        3 => new TriggerGoToPreviousPage(),
        <= 5 => new TriggerOpenPopup($"popup {random.Next(5)}", closeCurrentOpenPopup: random.Next(2) == 0),
        _ => new TriggerClosePopup(closeAllPopups: random.Next(4) == 0),
    };

    /// <summary>Adds a controller with a page of each kind: without loading, with data, with content, and with both.</summary>
    T AddController<T>(string namePrefix, Random random) where T : UIBaseController, new()
    {
        UIBasePage[] pages =
        [
            AddPageObject(0).Add<UIPage>(page => CountVisibility(page, 0)),
            AddPageObject(1, hasLoader: true).Add<CustomUIPage>(page => CountVisibility(page, 1)),
            AddPageObject(2).Add<UIAddressablePage>(page => page.assetReference = RegisterContent(2)),
            AddPageObject(3).Add<CustomUIPageAddressable>(page =>
            {
                page.assetReference = RegisterContent(3);
                page.fadeTransition = random.Next(2) == 0;
            }),
        ];
        for (var index = 0; index < pages.Length; index++)
            pages[index].showOn = [$"{namePrefix} {index}"];
        return new SceneObject("controller").Add<T>(controller =>
        {
            controller.listenToGlobalEvents = true;
            controller.controlledPages = [.. pages];
        });

        // the loader takes some time before the page can appear, or fails
        SceneObject AddPageObject(int index, bool hasLoader = false, SceneObject? parent = null)
        {
            var pageObject = new SceneObject($"{namePrefix} {index}", parent, rect: true);
            if (hasLoader)
                pageObject.Add<RandomLoader>(loader => loader.Random = random);
            return pageObject;
        }

        void CountVisibility(UIPage page, int index)
        {
            var name = $"{namePrefix} {index}";
            page.onEnterPage.Add(() => visibleCounts[name] = visibleCounts.GetValueOrDefault(name) + 1);
            page.onExitPage.Add(() => visibleCounts[name]--);
        }

        // registers the content of a page, and returns its address
        string RegisterContent(int index)
        {
            var address = $"{namePrefix} {index}";
            World.Assets.Register(address, LoadContentOrFail);
            return address;

            // loading takes up to a second, and fails in one of ten cases
            async Task<object?> LoadContentOrFail()
            {
                await Wait.Seconds(random.NextSingle());
                var hasFailed = random.Next(10) == 0;
                if (hasFailed)
                    return null;

                // the page calls this function to create its content
                return (Func<SceneObject?, SceneObject>)CreateContent;
            }

            SceneObject CreateContent(SceneObject? parent)
            {
                var content = AddPageObject(index, hasLoader: true, parent);
                content.Add<UIPage>(page => CountVisibility(page, index));
                return content;
            }
        }
    }

    /// <summary>Loads the data of a page in up to 1.5 seconds, or fails.</summary>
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
