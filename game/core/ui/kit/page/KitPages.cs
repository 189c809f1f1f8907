using Engine;
using Oskel.Events;
using Oskel.Transition;
using Oskel.UI;
using Vantor.Events;
using Vantor.RuntimeData;
using static Vantor.UI.UILoadingScreen;

namespace Vantor.UI.Kit;

/// <summary>Pages, popups and overlays, opened by name as the game opens them.</summary>
static class KitPages
{
    const string First = "IN_KIT_FIRST", Second = "IN_KIT_SECOND", Slow = "IN_KIT_SLOW", Crowded = "IN_KIT_CROWDED";
    const string Question = "POPUP_KIT_QUESTION", Answer = "POPUP_KIT_ANSWER";
    static readonly string[] letters = ["POPUP_KIT_OFFER", "POPUP_KIT_NEWS", "POPUP_KIT_GIFT"];

    /// <summary>What the demonstration needs beside its panel.</summary>
    public static void BuildScreens()
    {
        LoadingOverlays.Build(null);
        var quit = QuitGamePopup.Build(Canvas.Create("quit", ScreenOrder.Errors).Object);
        new SceneObject("pages").Add<PagesController>(pages => (pages.quitGamePopup, pages.defaultPage) = (quit.thisPopup, First));
        new SceneObject("queue").Add<QueuedPageController>(static queue =>
        {
            (queue.listenToGlobalEvents, queue.pagesQueueCanRun) = (true, ["", First, Second]);
            queue.controlledPagesProperties = [.. letters.Select(static (name, index) => new QueuedPageData(name, isPopup: true, priority: index, []))];
        });
        var layer = Canvas.Create("kit popups", 1).Object;
        layer.Add<UIPopupsController>(popups => (popups.listenToGlobalEvents, popups.controlledPages) = (true,
        [
            Popup(layer, "A popup", Question, panel => panel.Button(Style.See, "One more", static () => Open(Answer))),
            Popup(layer, "A popup over a popup", Answer, static panel => panel.Text("The first one returns when this one goes.", Theme.Message)),
            .. letters.Select((name, index) => Popup(layer, $"Number {index + 1} of {letters.Length}", name, static panel => panel.Text("The next one waits for its turn.", Theme.Message))),
        ]));
    }

    public static void Build(SceneObject panel)
    {
        panel.Row(static row =>
        {
            foreach (var (text, page) in new[] { ("First", First), ("Second", Second), ("Slow", Slow), ("60 cards", Crowded) })
                row.Button(Style.See, text, () => EventManager.Instance.DispatchEvent(new TriggerChangePage(page)), 125, 48);
        });
        var stage = panel.Child("stage").Sized(height: 190);
        stage.Add<Mask>();
        stage.Add<Shape>(static shape => shape.Style = Theme.Well);
        var first = Page<UIPage>(stage, First, static page => Finds(page, "The first page", "reading_lamp", "table_radio", "snow_globe", "toy_train"));
        first.SetPageOn();
        var slow = Page<CustomUIPage>(stage, Slow, static page => Finds(page, "This one had to load", "grandfather_clock", "knight_helmet", "old_typewriter"));
        slow.Object.Add<Loader>();
        stage.Add<UIPagesController>(pages => (pages.listenToGlobalEvents, pages.controlledPages) = (true,
        [
            first,
            Page<UIPage>(stage, Second, static page => Finds(page, "The second page", "royal_crown", "concert_violin", "jade_frog", "folding_camera")),
            slow,
            Page<UIPage>(stage, Crowded, Cards),
        ]));
        panel.Row(static row =>
        {
            row.Button(Style.Go, "Popup", static () => Open(Question), 170, 48);
            row.Button(Style.Go, "Three in turn", static () =>
            {
                foreach (var letter in letters.Reverse())
                    EventManager.Instance.DispatchEvent(new TriggerQueuedUIPage(letter, canAccumulate: false));
            }, 170, 48);
            row.Button(Style.Quiet, "Wait for two", static () =>
            {
                WaitBehindOverlay(1).Forget();
                WaitBehindOverlay(2).Forget();
            }, 170, 48);
        });
    }

    static void Open(string popup) => EventManager.Instance.DispatchEvent(new TriggerOpenPopup(popup));

    static UIPage Popup(SceneObject layer, string title, string name, Action<SceneObject> build) =>
        layer.Child(name).Filling().PlainDialog(title, build, 420, static () => EventManager.Instance.DispatchEvent(new TriggerClosePopup())).Page(name);

    static T Page<T>(SceneObject stage, string name, Action<SceneObject> build) where T : UIPage, new()
    {
        var page = stage.Child(name).Filling();
        var content = page.Column(build, Theme.Gap, new Edges(Theme.Room), "content").Filling();
        var appearing = content.Appearing();
        return page.Add<T>(one => (one.showOn, one.transitions) = ([name], [appearing]));
    }

    static void Finds(SceneObject page, string title, params ReadOnlySpan<string> models)
    {
        page.Heading(title);
        var row = page.Row();
        foreach (var model in models)
            row.Picture(Icons.Portrait(model), 110).Object.Sized(110, 110);
    }

    static void Cards(SceneObject page) => page.Grid(new(46, 22), 10, 4, static grid =>
    {
        for (var index = 0; index < 60; index++)
            grid.Card(HelperConvertAndFormat.GetRarityColor((Rarity)(index % 5)), new(46, 22), card =>
                card.Text($"{index + 1}", Theme.CardName).Object.Filling());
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

    /// <summary>Takes its time, as a page that asks the server does.</summary>
    sealed class Loader : Component, ILoadPage
    {
        public Task Load() => Wait.Seconds(1);
    }
}
