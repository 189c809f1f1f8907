namespace Vantor.UI;

/// <summary>Two popups about the current season: one announces its beginning, the other sells its premium pass.</summary>
public sealed class SeasonPassOpenPopupView : Component
{
    const float Width = 640, FrontHeight = 246;

    public UIPage thisPage = null!;
    public UISeasonPass seasonPassUI = null!;
    public GameProductBuyButton? premiumButton;
    public SeasonHouseFront? front;

    string seasonId = "";

    public static UIPage BuildAnnouncement(SceneObject canvas) => Build(canvas, "season begins", (panel, view) =>
    {
        view.front = SeasonHouseFront.Build(panel, FrontHeight);
        panel.Row(row =>
        {
            view.seasonPassUI.seasonNumberText = row.Text("", Theme.Heading);
            view.seasonPassUI.seasonNumberText.Object.SetSize(grow: 1);
            view.seasonPassUI.seasonPassEndTimer = row.Timer(170);
        }, name: "season").CentreChildren();
        panel.Message(CurrentSeason.Text("season_begins"));
        panel.ActionButton(ButtonStyle.Go, CurrentSeason.Text("season_enter"), static () =>
        {
            ClosePopup();
            CityPages.Open(CurrentSeason.Page);
        }).PressOnEnter();
    });

    public static UIPage BuildPremium(SceneObject canvas) => Build(canvas, "golden rooms", (panel, view) =>
    {
        panel.Row(row =>
        {
            view.seasonPassUI.sellPremiumIcon = SeasonIconView.Build(row, 190);
            view.seasonPassUI.sidePremiumIcons = [SeasonIconView.Build(row, 190)];
        }, Theme.SpacingL, name: "promises").Get<RowLayout>()!.DistributesSpace = true;
        panel.Message(CurrentSeason.Text("season_golden_rooms_text"));
        view.premiumButton = GameProductBuyButton.Build(panel, "buy pass");
    });

    static UIPage Build(SceneObject canvas, string name, Action<SceneObject, SeasonPassOpenPopupView> addContent)
    {
        var root = canvas.Child(name).FillParent();
        var view = root.Add<SeasonPassOpenPopupView>(view => view.seasonPassUI = root.Add<UISeasonPass>());
        view.thisPage = root.PlainDialog("", panel => addContent(panel, view), Width, ClosePopup).AsPage();
        view.seasonPassUI.seasonNameText = root.Find("title")!.Get<Text>();
        view.thisPage.onEnterPage.Add(view.OnEntePage);
        view.thisPage.onExitPage.Add(view.seasonPassUI.Dispose);
        return view.thisPage;
    }

    static void ClosePopup() => Send(new TriggerClosePopup());

    void OnEntePage()
    {
        if (CurrentSeason.Data is not { } season)
        {
            CallLater(0, ClosePopup);
            return;
        }
        seasonId = season.id;
        seasonPassUI.Fill(season, ClosePopup);
        SeasonPassController.SetHasSeen(season.id);
        front?.OpenShutters(season);
        premiumButton?.Fill(CurrentSeason.Settings.premiumGameproductId, OnBuyPremium, "", "");
    }

    static void OnBuyPremium()
    {
        Send(new OnSeasonPassPremiumBought());
        ClosePopup();
    }

    protected override void OnStep()
    {
        if (premiumButton is not { } button || !HelperCore.IsFrameToUpdate())
            return;
        if (!thisPage.isPageEnabled)
            button.Object.SetActive(CurrentSeason.CanBuyPremium);
        // closes the popup when a new season has begun, so that the player doesn't buy the new season's pass by mistake
        else if (CurrentSeason.Data is { } season && season.id != seasonId && !button.IsBuying)
            ClosePopup();
    }
}
