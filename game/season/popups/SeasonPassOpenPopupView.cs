namespace Vantor.UI;

/// <summary>Two popups about the current season: one announces its beginning, the other sells its premium pass.</summary>
public sealed class SeasonPassOpenPopupView : Component
{
    const float PopupWidth = 640, HouseHeight = 246;

    public UIPage thisPage = null!;
    public UISeasonPass seasonPassUI = null!;
    public GameProductBuyButton? premiumButton;
    public SeasonPassHouseFrontView? houseFront;

    string seasonId = "";

    public static UIPage BuildAnnouncement(SceneObject canvas) => BuildPopup(canvas, "season begins", (panel, view) =>
    {
        view.houseFront = SeasonPassHouseFrontView.Build(panel, HouseHeight);
        panel.AddRow(row =>
        {
            view.seasonPassUI.seasonNumberText = row.AddEmptyText(Theme.Heading);
            view.seasonPassUI.seasonNumberText.Object.SetSize(grow: 1);
            view.seasonPassUI.seasonPassEndTimer = row.AddTimer(width: 170);
        }, name: "season").CentreChildrenVertically();
        panel.AddPopupMessage(CurrentSeason.GetSeasonText("season_begins"));
        panel.AddActionButton(ButtonStyle.Accent, CurrentSeason.GetSeasonText("season_enter"), static () =>
        {
            ClosePopup();
            CityPages.OpenPage(CurrentSeason.SeasonPageName);
        }).PressOnEnterKey();
    });

    public static UIPage BuildPremium(SceneObject canvas) => BuildPopup(canvas, "golden rooms", (panel, view) =>
    {
        panel.AddRow(row =>
        {
            view.seasonPassUI.sellPremiumIcon = SeasonIconView.Build(row, 190);
            view.seasonPassUI.sidePremiumIcons = [SeasonIconView.Build(row, 190)];
        }, Theme.SpacingL, name: "promises").ShareWidthAmongChildren();
        panel.AddPopupMessage(CurrentSeason.GetSeasonText("season_golden_rooms_text"));
        view.premiumButton = GameProductBuyButton.Build(panel, "buy pass");
    });

    static UIPage BuildPopup(SceneObject canvas, string name, Action<SceneObject, SeasonPassOpenPopupView> addContent)
    {
        var root = canvas.AddChild(name).FillParent();
        var view = root.Add<SeasonPassOpenPopupView>(view => view.seasonPassUI = root.Add<UISeasonPass>());
        view.thisPage = root.AddDialogWithUntranslatedTitle("", panel => addContent(panel, view), PopupWidth, ClosePopup).ConvertToPage();
        view.seasonPassUI.seasonNameText = root.Find("title")!.Get<Text>();
        view.thisPage.onEnterPage.Add(view.OnEntePage);
        view.thisPage.onExitPage.Add(view.seasonPassUI.Dispose);
        return view.thisPage;
    }

    static void ClosePopup() => Send(new TriggerClosePopup());

    void OnEntePage()
    {
        if (CurrentSeason.SeasonOfPlayerPass is not { } season)
        {
            CallLater(0, ClosePopup);
            return;
        }

        seasonId = season.id;
        seasonPassUI.Fill(season, ClosePopup);
        SeasonPassController.MarkSeasonAsSeen(season.id);
        houseFront?.OpenAllShutters(season);
        premiumButton?.SetProduct(CurrentSeason.AllSeasonsSettings.premiumGameproductId, OnBuyPremium, "", "");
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
        // closes the popup when a late payment has brought the pass, or when a new season has begun, so that the player doesn't buy the new season's pass by
        // mistake
        else if (CurrentSeason.SeasonOfPlayerPass is { } season && (season.id != seasonId || CurrentSeason.PlayerPass.premium) && !button.IsBuying)
            ClosePopup();
    }
}
