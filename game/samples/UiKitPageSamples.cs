using static Vantor.UI.Kit.KitLocalization;
using static Vantor.UI.UILoadingScreen;

namespace Vantor.UI.Kit;

/// <summary>The section with pages, popups and loading screens on the sample page of the interface kit. They are opened by name, as in the game.</summary>
static class UiKitPageSamples
{
    const string FirstPage = "IN_KIT_FIRST", SecondPage = "IN_KIT_SECOND", SlowPage = "IN_KIT_SLOW",
        CrowdedPage = "IN_KIT_CROWDED", FreshPage = "IN_KIT_FRESH", OtherScenePage = "IN_KIT_FAR";
    const string FreshPageAsset = "kit/fresh page", OtherScene = "Assets/kit far away", OtherScenePopup = "POPUP_KIT_FAR";
    const string QuestionPopup = "POPUP_KIT_QUESTION", AnswerPopup = "POPUP_KIT_ANSWER";
    static readonly string[] queuedPopups = ["POPUP_KIT_OFFER", "POPUP_KIT_NEWS", "POPUP_KIT_GIFT"];

    /// <summary>Registers a sample page and a sample scene that are created only when the player opens them.</summary>
    public static void RegisterOnDemandPages(World world)
    {
        world.Assets.RegisterTemplate(FreshPageAsset, static parent =>
            AddPicturePage<UIPage>(parent!, FreshPage, headingKey: "fresh_page", pictures: ["jade_frog", "pocket_watch", "royal_orb"]).Object);
        world.Scenes.Register(OtherScene, static _ => BuildOtherScene());
    }

    /// <summary>Builds the scene that <see cref="OtherScenePage"/> loads. It contains only a popup.</summary>
    static void BuildOtherScene()
    {
        var layer = Canvas.Create("far popups", sortOrder: 1).Object;
        layer.Add<UIPopupsController>(popups =>
        {
            popups.listenToGlobalEvents = true;
            popups.controlledPages =
            [
                AddPopup(layer, GetUiKitText("far_title"), OtherScenePopup, static panel => panel.AddPopupMessage(GetUiKitText("far_text")),
                    onClose: ReturnToPreviousPage),
            ];
        });
    }

    static void ReturnToPreviousPage()
    {
        Send(new TriggerClosePopup());
        Send(new TriggerGoToPreviousPage());
        Send(new TriggerUnloadScene(OtherScene, LoadingScreenType.INVISIBLE));
    }

    /// <summary>Creates the loading overlays, pages and popups that open when a button on the UI kit's sample page is pressed.</summary>
    public static void BuildSamplePopups()
    {
        LoadingOverlayFactory.CreateLoadingScreen(parent: null);
        AddPagesController();
        AddPopupQueue();

        var layer = Canvas.Create("kit popups", sortOrder: 1).Object;
        layer.Add<UIPopupsController>(popups =>
        {
            popups.listenToGlobalEvents = true;
            popups.controlledPages =
            [
                AddQuestionPopup(layer),
                AddAnswerPopup(layer),
                .. queuedPopups.Select((name, index) => AddQueuedPopup(layer, name, number: index + 1)),
            ];
        });
    }

    /// <summary>Adds the component that knows the open page, and that can open the popup which asks whether to quit the game.</summary>
    static void AddPagesController()
    {
        var quit = QuitGamePopup.Build(Canvas.Create("quit", CanvasSortOrder.Errors).Object);
        new SceneObject("pages").Add<PagesController>(pages =>
        {
            pages.quitGamePopup = quit.thisPopup;
            pages.defaultPage = FirstPage;
        });
    }

    /// <summary>Adds the queue that opens the popups in <see cref="queuedPopups"/> one after the other.</summary>
    static void AddPopupQueue() => new SceneObject("queue").Add<QueuedPageController>(static queue =>
    {
        queue.listenToGlobalEvents = true;

        // the popups may open over these pages, or while no page is open
        const string noPage = "";
        queue.pagesQueueCanRun = [noPage, FirstPage, SecondPage];
        queue.controlledPagesProperties =
            [.. queuedPopups.Select(static (name, index) => new QueuedPageData(name, isPopup: true, priority: index, pagesQueueCanRun: []))];
    });

    /// <summary>Adds a popup with a button that opens another popup.</summary>
    static UIPage AddQuestionPopup(SceneObject layer) => AddPopup(layer, GetUiKitText("popup_title"), QuestionPopup,
        static panel => panel.AddButton(ButtonStyle.Navigation, GetUiKitText("one_more"), static () => OpenPopup(AnswerPopup)));

    static UIPage AddAnswerPopup(SceneObject layer) => AddPopup(layer, GetUiKitText("second_title"), AnswerPopup,
        static panel => panel.AddPopupMessage(GetUiKitText("second_text")));

    static UIPage AddQueuedPopup(SceneObject layer, string name, int number) =>
        AddPopup(layer, GetUiKitText("number_of", number, queuedPopups.Length), name, static panel => panel.AddPopupMessage(GetUiKitText("queue_text")));

    /// <summary>Builds two rows of buttons that open pages, the area in which the pages appear, and a row of buttons that open popups.</summary>
    public static void BuildSamplePagesAndButtons(SceneObject panel)
    {
        // the buttons of these pages open them at once
        var firstRow = panel.AddRow();
        AddPageButton(firstRow, "first", FirstPage);
        AddPageButton(firstRow, "second", SecondPage);
        AddPageButton(firstRow, "crowded", CrowdedPage);

        // these pages are loaded first: one slowly, one when it is needed and one from another scene
        var secondRow = panel.AddRow();
        AddPageButton(secondRow, "slow", SlowPage);
        AddPageButton(secondRow, "fresh", FreshPage);
        AddPageButton(secondRow, "far", OtherScenePage);

        AddPages(panel);

        var popupRow = panel.AddRow();
        popupRow.AddButton(ButtonStyle.Accent, GetUiKitText("popup"), static () => OpenPopup(QuestionPopup), width: 170, height: 48);
        popupRow.AddButton(ButtonStyle.Accent, GetUiKitText("three"), QueuePopupsInReverseOrder, width: 170, height: 48);
        popupRow.AddButton(ButtonStyle.Secondary, GetUiKitText("wait"), ShowTwoLoadingOverlays, width: 170, height: 48);
    }

    static void AddPageButton(SceneObject row, string textKey, string pageName) =>
        row.AddButton(ButtonStyle.Navigation, GetUiKitText(textKey), () => Send(new TriggerChangePage(pageName)), width: 170, height: 48);

    /// <summary>Adds an area with pages of all kinds. Only one of them is visible at a time.</summary>
    static void AddPages(SceneObject panel)
    {
        var stage = panel.AddChild("stage").SetSize(height: 190);
        stage.Add<ClipMask>();
        stage.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);

        var firstPage = AddFirstPage(stage);
        var slowPage = AddSlowPage(stage);

        // changes the page when an event asks for it, as the buttons do
        stage.Add<UIPagesController>(pages =>
        {
            pages.listenToGlobalEvents = true;
            pages.currentPage = FirstPage;
            pages.controlledPages =
            [
                firstPage,
                AddPicturePage<UIPage>(stage, SecondPage, headingKey: "second_page",
                    pictures: ["royal_crown", "concert_violin", "jade_frog", "folding_camera"]),
                slowPage,
                AddPage<UIPage>(stage, CrowdedPage, AddSmallCards),
                AddPageFromAsset(stage),
                AddPageInOtherScene(stage),
            ];
        });
    }

    /// <summary>Adds the page that is visible at the start.</summary>
    static UIPage AddFirstPage(SceneObject stage)
    {
        var page = AddPicturePage<UIPage>(stage, FirstPage, headingKey: "first_page",
            pictures: ["reading_lamp", "table_radio", "snow_globe", "toy_train"]);
        page.SetPageOn();
        return page;
    }

    /// <summary>Adds a page that opens only when its data is loaded.</summary>
    static CustomUIPage AddSlowPage(SceneObject stage)
    {
        var page = AddPicturePage<CustomUIPage>(stage, SlowPage, headingKey: "slow_page",
            pictures: ["grandfather_clock", "knight_helmet", "old_typewriter"]);
        page.Object.Add<SlowPageLoadSimulator>();
        return page;
    }

    /// <summary>Adds a page whose content is created only when the player opens it.</summary>
    static CustomUIPageAddressable AddPageFromAsset(SceneObject stage) => stage.AddChild(FreshPage).FillParent().Add<CustomUIPageAddressable>(static page =>
    {
        page.showOn = [FreshPage];
        page.assetReference = FreshPageAsset;
        page.fadeTransition = false;
    });

    /// <summary>Adds a page that loads another scene and opens a popup there.</summary>
    static CustomUIPageAnotherScene AddPageInOtherScene(SceneObject stage) => stage.AddChild(OtherScenePage).Add<CustomUIPageAnotherScene>(static page =>
    {
        page.showOn = [OtherScenePage];
        page.sceneName = OtherScene;
        page.loadingScreenType = LoadingScreenType.CLOUNDS_TRANSITION;
        page.hasDelay = true;
        page.typeOpenPage = CustomUIPageAnotherScene.TypeOpenPage.Popup;
        page.targetPage = OtherScenePopup;
    });

    /// <summary>Queues all popups, the last one first. They still open in the order of their priorities.</summary>
    static void QueuePopupsInReverseOrder()
    {
        foreach (var popup in queuedPopups.Reverse())
            Send(new TriggerQueuedUIPage(popup, canAccumulate: false));
    }

    /// <summary>Shows the loading overlay for two tasks at the same time. It must stay until the longer one has ended.</summary>
    static void ShowTwoLoadingOverlays()
    {
        WaitBehindOverlay(seconds: 1).Forget();
        WaitBehindOverlay(seconds: 2).Forget();
    }

    static void OpenPopup(string popup) => Send(new TriggerOpenPopup(popup));

    static UIPage AddPopup(SceneObject layer, string title, string name, Action<SceneObject> buildContent, Action? onClose = null) =>
        layer.AddChild(name).FillParent().AddDialogWithUntranslatedTitle(title, buildContent, width: 420,
            onClose ?? (static () => Send(new TriggerClosePopup()))).ConvertToPage(name);

    /// <summary>Adds a page with a heading and a row of pictures.</summary>
    static T AddPicturePage<T>(SceneObject stage, string name, string headingKey, string[] pictures) where T : UIPage, new() =>
        AddPage<T>(stage, name, page => AddItemPictures(page, GetUiKitText(headingKey), pictures));

    /// <summary>Adds a page that opens when an event names it.</summary>
    static T AddPage<T>(SceneObject stage, string name, Action<SceneObject> buildContent) where T : UIPage, new()
    {
        var page = stage.AddChild(name).FillParent();
        var content = page.AddColumn(buildContent, Theme.SpacingXS, new Insets(Theme.SpacingM), "content").FillParent();
        var appearing = content.AddScaleAndFadeTransition();
        return page.Add<T>(created =>
        {
            // the name in the event that opens the page
            created.showOn = [name];
            created.transitions = [appearing];
        });
    }

    static void AddItemPictures(SceneObject page, string title, string[] pictures)
    {
        page.AddHeading(title);
        var row = page.AddRow();
        foreach (var picture in pictures)
            row.AddPicture(Icons.GetModelPicture(picture), 110).Object.SetSize(110, 110);
    }

    static void AddSmallCards(SceneObject page) => page.AddGrid(new(46, 22), 10, 4, static grid =>
    {
        for (var index = 0; index < 60; index++)
            grid.AddCard(HelperConvertAndFormat.GetRarityColor((Rarity)(index % 5)), new(46, 22), card =>
                card.AddText($"{index + 1}", Theme.CardName).Object.FillParent());
    });

    /// <summary>Covers the screen with the loading overlay for some seconds.</summary>
    static async Task WaitBehindOverlay(float seconds)
    {
        HelperCore.StartLoading(LoadingScreenType.MINIMAL);
        try
        {
            await Wait.Seconds(seconds);
        }
        finally
        {
            HelperCore.FinishLoading(LoadingScreenType.MINIMAL);
        }
    }

    /// <summary>Simulates a page that waits a second for the server before it opens.</summary>
    sealed class SlowPageLoadSimulator : Component, ILoadPage
    {
        public Task Load() => Wait.Seconds(1);
    }
}
