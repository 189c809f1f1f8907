using static Vantor.UI.UILoadingScreen;

namespace Tests.Game.Core.Ui;

/// <summary>Opens and closes pages at random without waiting, while they load slowly or fail. In the end, only the page requested last may be open.</summary>
public sealed class RandomPageTests : WorldTest
{
    /// <summary>Chooses the commands, and decides how long each page loads and whether it fails.</summary>
    Random random = null!;

    /// <summary>For each page: 1 while it is visible, 0 while it is hidden.</summary>
    readonly Dictionary<string, int> visibleCounts = [];

    /// <summary>For each kind of loading overlay: how many requests to show it haven't ended yet.</summary>
    readonly Dictionary<LoadingScreenType, int> overlayCounts = [];

    public static TheoryData<int> Seeds => [.. Enumerable.Range(0, Environment.GetEnvironmentVariable("LONG_CHECK") is null ? 40 : 2000)];

    [Theory]
    [MemberData(nameof(Seeds))]
    public void Only_the_last_requested_page_and_popup_stay_open_after_random_commands(int seed)
    {
        random = new Random(seed);
        EventManager.Instance.AddListener<TriggerLoadingUI>(CountOverlayRequest);
        new SceneObject("record").Add<PagesController>();
        var pages = AddController<UIPagesController>("page");
        var popups = AddController<UIPopupsController>("popup");
        StepWorld(2);

        // sends random commands, and then waits until all pages have finished loading
        var sentCommands = SendRandomCommands(count: 25);
        StepWorld(600);
        Assert.Equal(pages.currentPage ?? "", GameData.Pages.currentPage);

        // finds the last requested page and popup; "page 4" and "popup 4" don't exist, so there can be fewer than two
        string[] requestedNames = [GameData.Pages.currentPage, GameData.Pages.GetCurrentPopup()];
        UIBasePage[] allPages = [.. pages.controlledPages, .. popups.controlledPages];
        UIBasePage[] expectedPages = [.. allPages.Where(page => requestedNames.Contains(page.Object.Name))];

        // exactly these pages must be open and visible, and no loading overlay may be left
        var description = string.Join('\n', sentCommands);
        var openPages = allPages.Where(static page => page.isPageEnabled);
        Assert.True(expectedPages.SequenceEqual(openPages), description);
        var expectedNames = expectedPages.Select(static page => page.Object.Name);
        var visibleNames = visibleCounts.Where(static pair => pair.Value != 0).Select(static pair => pair.Key);
        Assert.True(expectedNames.Order().SequenceEqual(visibleNames.Order()), description);
        Assert.True(overlayCounts.Values.All(static count => count == 0), description);

        // the content of closed pages must have been released
        var pagesWithContent = expectedPages.Count(static page => page is UIAddressablePage or CustomUIPageAddressable);
        Assert.Equal(pagesWithContent, World.Assets.UnreleasedHandleCount);
    }

    void CountOverlayRequest(TriggerLoadingUI request)
    {
        var change = request.doShow ? 1 : -1;
        overlayCounts[request.loadingType] = overlayCounts.GetValueOrDefault(request.loadingType) + change;
    }

    /// <summary>Opens and closes random pages, each within two seconds after the previous one. Returns the sent commands.</summary>
    List<GameEvent> SendRandomCommands(int count)
    {
        var commands = new List<GameEvent>();
        while (commands.Count < count)
        {
            var command = CreateRandomCommand();
            commands.Add(command);
            EventManager.Instance.DispatchEvent(command);

            // one of three commands is followed by the next one at once
            var mustWait = random.Next(3) != 0;
            if (mustWait)
                StepWorld(random.Next(120));
        }

        return commands;
    }

    /// <summary>Opens or closes a random page or popup. One of the five names doesn't exist.</summary>
    GameEvent CreateRandomCommand() => random.Next(8) switch
    {
        <= 2 => new TriggerChangePage($"page {random.Next(5)}"),
        3 => new TriggerGoToPreviousPage(),
        <= 5 => new TriggerOpenPopup($"popup {random.Next(5)}", closeCurrentOpenPopup: random.Next(2) == 0),
        _ => new TriggerClosePopup(closeAllPopups: random.Next(4) == 0),
    };

    /// <summary>Adds a controller with one page of each kind.</summary>
    /// <param name="namePrefix">Each page is named after it, such as "popup 3".</param>
    T AddController<T>(string namePrefix) where T : UIBaseController, new()
    {
        var pageWithoutLoading = new SceneObject($"{namePrefix} 0", rect: true).Add<UIPage>(CountVisibility);
        var pageWithData = AddObjectWithData($"{namePrefix} 1").Add<CustomUIPage>(CountVisibility);
        var pageWithContent = new SceneObject($"{namePrefix} 2", rect: true)
            .Add<UIAddressablePage>(page => page.assetReference = RegisterContent(page.Object.Name));
        var pageWithContentAndFade = new SceneObject($"{namePrefix} 3", rect: true).Add<CustomUIPageAddressable>(page =>
        {
            page.assetReference = RegisterContent(page.Object.Name);
            page.fadeTransition = random.Next(2) == 0;
        });

        UIBasePage[] pages = [pageWithoutLoading, pageWithData, pageWithContent, pageWithContentAndFade];
        foreach (var page in pages)
            page.showOn = [page.Object.Name];

        return new SceneObject("controller").Add<T>(controller =>
        {
            controller.listenToGlobalEvents = true;
            controller.controlledPages = [.. pages];
        });
    }

    void CountVisibility(UIPage page)
    {
        var name = page.Object.Name;
        page.onEnterPage.Add(() => visibleCounts[name] = visibleCounts.GetValueOrDefault(name) + 1);
        page.onExitPage.Add(() => visibleCounts[name]--);
    }

    /// <summary>Adds an object for a page that must load its data before it can appear.</summary>
    SceneObject AddObjectWithData(string name, SceneObject? parent = null)
    {
        var pageObject = new SceneObject(name, parent, rect: true);
        pageObject.Add<RandomLoader>(loader => loader.Random = random);
        return pageObject;
    }

    /// <summary>Registers the content of a page under the page's name, and returns this name. Loading it takes up to a second, and fails in one of ten
    /// cases.</summary>
    string RegisterContent(string pageName)
    {
        World.Assets.Register(pageName, LoadContentOrFail);
        return pageName;

        async Task<object?> LoadContentOrFail()
        {
            await Wait.Seconds(random.NextSingle());
            var hasFailed = random.Next(10) == 0;
            if (hasFailed)
                return null;

            // what the page loads isn't the content itself, but a function that creates it
            Func<SceneObject?, SceneObject> createContent = CreateContent;
            return createContent;
        }

        SceneObject CreateContent(SceneObject? parent)
        {
            var content = AddObjectWithData(pageName, parent);
            content.Add<UIPage>(CountVisibility);
            return content;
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
