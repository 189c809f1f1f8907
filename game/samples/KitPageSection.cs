using static Vantor.UI.Kit.KitLocalization;
using static Vantor.UI.UILoadingScreen;

namespace Vantor.UI.Kit;

/// <summary>The section with pages, popups and loading screens on the sample page of the interface kit. They are opened by name, as in the game.</summary>
static class KitPageSection
{
    const string First = "IN_KIT_FIRST", Second = "IN_KIT_SECOND", Slow = "IN_KIT_SLOW", Crowded = "IN_KIT_CROWDED", Fresh = "IN_KIT_FRESH", Far = "IN_KIT_FAR";
    const string FreshContent = "kit/fresh page", FarScene = "kit far away", FarPopup = "POPUP_KIT_FAR";
    const string Question = "POPUP_KIT_QUESTION", Answer = "POPUP_KIT_ANSWER";
    static readonly string[] letters = ["POPUP_KIT_OFFER", "POPUP_KIT_NEWS", "POPUP_KIT_GIFT"];

    /// <summary>Registers content that is loaded only when its page opens.</summary>
    public static void Register(World world)
    {
        world.Assets.RegisterTemplate(FreshContent, static parent =>
            Page<UIPage>(parent!, Fresh, static page => Finds(page, Say("fresh_page"), "jade_frog", "pocket_watch", "royal_orb")).Object);
        world.Scenes.Register(FarScene, static _ =>
        {
            var layer = Canvas.Create("far popups", 1).Object;
            layer.Add<UIPopupsController>(popups =>
            {
                popups.listenToGlobalEvents = true;
                popups.controlledPages = [Popup(layer, Say("far_title"), FarPopup, static panel => panel.Message(Say("far_text")), Return)];
            });
        });
    }

    static void Return()
    {
        Send(new TriggerClosePopup());
        Send(new TriggerGoToPreviousPage());
        Send(new TriggerUnloadScene(FarScene, LoadingScreenType.INVISIBLE));
    }

    /// <summary>Creates the objects that this section needs outside its panel.</summary>
    public static void BuildScreens()
    {
        LoadingOverlays.Build(null);
        var quit = QuitGamePopup.Build(Canvas.Create("quit", CanvasSortOrder.Errors).Object);
        new SceneObject("pages").Add<PagesController>(pages =>
        {
            pages.quitGamePopup = quit.thisPopup;
            pages.defaultPage = First;
        });
        new SceneObject("queue").Add<QueuedPageController>(static queue =>
        {
            queue.listenToGlobalEvents = true;
            queue.pagesQueueCanRun = ["", First, Second];
            queue.controlledPagesProperties = [.. letters.Select(static (name, index) => new QueuedPageData(name, isPopup: true, priority: index, []))];
        });
        var layer = Canvas.Create("kit popups", 1).Object;
        layer.Add<UIPopupsController>(popups =>
        {
            popups.listenToGlobalEvents = true;
            popups.controlledPages = [
            Popup(layer, Say("popup_title"), Question, panel => panel.Button(ButtonStyle.See, Say("one_more"), static () => Open(Answer))),
            Popup(layer, Say("second_title"), Answer, static panel => panel.Message(Say("second_text"))),
            .. letters.Select((name, index) => Popup(layer, Say("number_of", index + 1, letters.Length), name,
                static panel => panel.Message(Say("queue_text")))),
        ];
        });
    }

    public static void Build(SceneObject panel)
    {
        foreach (var pages in ((string Text, string Name)[][])[[(Say("first"), First), (Say("second"), Second), (Say("crowded"), Crowded)],
            [(Say("slow"), Slow), (Say("fresh"), Fresh), (Say("far"), Far)]])
            panel.Row(row =>
            {
                foreach (var page in pages)
                    row.Button(ButtonStyle.See, page.Text, () => Send(new TriggerChangePage(page.Name)), 170, 48);
            });
        var stage = panel.Child("stage").SetSize(height: 190);
        stage.Add<Mask>();
        stage.Add<BoxGraphic>(static shape => shape.Style = Theme.Well);
        var first = Page<UIPage>(stage, First, static page => Finds(page, Say("first_page"), "reading_lamp", "table_radio", "snow_globe", "toy_train"));
        first.SetPageOn();
        var slow = Page<CustomUIPage>(stage, Slow, static page => Finds(page, Say("slow_page"), "grandfather_clock", "knight_helmet", "old_typewriter"));
        slow.Object.Add<Loader>();
        stage.Add<UIPagesController>(pages =>
        {
            pages.currentPage = First;
            pages.listenToGlobalEvents = true;
            pages.controlledPages = [
            first,
            Page<UIPage>(stage, Second, static page => Finds(page, Say("second_page"), "royal_crown", "concert_violin", "jade_frog", "folding_camera")),
            slow,
            Page<UIPage>(stage, Crowded, Cards),
            stage.Child(Fresh).FillParent().Add<CustomUIPageAddressable>(static page =>
            {
                page.showOn = [Fresh];
                page.assetReference = FreshContent;
                page.fadeTransition = false;
            }),
            stage.Child(Far).Add<CustomUIPageAnotherScene>(static page =>
            {
                page.showOn = [Far];
                page.sceneName = FarScene;
                page.loadingScreenType = LoadingScreenType.CLOUNDS_TRANSITION;
                page.hasDelay = true;
                page.typeOpenPage = CustomUIPageAnotherScene.TypeOpenPage.Popup;
                page.targetPage = FarPopup;
            }),
        ];
        });
        panel.Row(static row =>
        {
            row.Button(ButtonStyle.Go, Say("popup"), static () => Open(Question), 170, 48);
            row.Button(ButtonStyle.Go, Say("three"), static () =>
            {
                foreach (var letter in letters.Reverse())
                    Send(new TriggerQueuedUIPage(letter, canAccumulate: false));
            }, 170, 48);
            row.Button(ButtonStyle.Secondary, Say("wait"), static () =>
            {
                WaitBehindOverlay(1).Forget();
                WaitBehindOverlay(2).Forget();
            }, 170, 48);
        });
    }

    static void Open(string popup) => Send(new TriggerOpenPopup(popup));

    static UIPage Popup(SceneObject layer, string title, string name, Action<SceneObject> buildContent, Action? onClose = null) =>
        layer.Child(name).FillParent().PlainDialog(title, buildContent, 420, onClose ?? (static () => Send(new TriggerClosePopup()))).AsPage(name);

    static T Page<T>(SceneObject stage, string name, Action<SceneObject> buildContent) where T : UIPage, new()
    {
        var page = stage.Child(name).FillParent();
        var content = page.Column(buildContent, Theme.SpacingXS, new Insets(Theme.SpacingM), "content").FillParent();
        var appearing = content.AddPopTransition();
        return page.Add<T>(created =>
        {
            created.showOn = [name];
            created.transitions = [appearing];
        });
    }

    static void Finds(SceneObject page, string title, params ReadOnlySpan<string> models)
    {
        page.Heading(title);
        var row = page.Row();
        foreach (var model in models)
            row.Picture(Icons.Portrait(model), 110).Object.SetSize(110, 110);
    }

    static void Cards(SceneObject page) => page.Grid(new(46, 22), 10, 4, static grid =>
    {
        for (var index = 0; index < 60; index++)
            grid.Card(HelperConvertAndFormat.GetRarityColor((Rarity)(index % 5)), new(46, 22), card =>
                card.Text($"{index + 1}", Theme.CardName).Object.FillParent());
    });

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
    sealed class Loader : Component, ILoadPage
    {
        public Task Load() => Wait.Seconds(1);
    }
}
