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

    /// <summary>Builds the popup that announces the beginning of a season.</summary>
    public static UIPage BuildAnnouncement(SceneObject canvas) =>
        BuildPopup(canvas, "season begins", static (panel, view) => view.BuildAnnouncementContent(panel));

    void BuildAnnouncementContent(SceneObject panel)
    {
        houseFront = SeasonPassHouseFrontView.Build(panel, HouseHeight);

        var seasonRow = panel.AddRow(name: "season").CentreChildrenVertically();
        seasonPassUI.seasonNumberText = seasonRow.AddEmptyText(Theme.Heading);
        seasonPassUI.seasonNumberText.Object.SetSize(grow: 1);
        seasonPassUI.seasonPassEndTimer = seasonRow.AddTimer(width: 170);

        panel.AddPopupMessage(CurrentSeason.GetSeasonText("season_begins"));
        panel.AddActionButton(ButtonStyle.Accent, CurrentSeason.GetSeasonText("season_enter"), GoToSeasonPage).PressOnEnterKey();
    }

    static void GoToSeasonPage()
    {
        ClosePopup();
        CityPages.OpenPage(CurrentSeason.SeasonPageName);
    }

    /// <summary>Builds the popup that sells the premium pass.</summary>
    public static UIPage BuildPremium(SceneObject canvas) =>
        BuildPopup(canvas, "golden rooms", static (panel, view) => view.BuildPremiumContent(panel));

    void BuildPremiumContent(SceneObject panel)
    {
        var rewardRow = panel.AddRow(spacing: Theme.SpacingL, name: "season rewards");
        seasonPassUI.sellPremiumIcon = SeasonIconView.Build(rewardRow, size: 190);
        seasonPassUI.sidePremiumIcons = [SeasonIconView.Build(rewardRow, size: 190)];
        rewardRow.ShareWidthAmongChildren();

        panel.AddPopupMessage(CurrentSeason.GetSeasonText("season_golden_rooms_text"));
        premiumButton = GameProductBuyButton.Build(panel, "buy pass");
    }

    static UIPage BuildPopup(SceneObject canvas, string name, Action<SceneObject, SeasonPassOpenPopupView> addContent)
    {
        var root = canvas.AddChild(name).FillParent();
        var view = root.Add<SeasonPassOpenPopupView>(view => view.seasonPassUI = root.Add<UISeasonPass>());
        view.thisPage = root.AddDialogWithUntranslatedTitle(title: "", panel => addContent(panel, view), PopupWidth, ClosePopup).ConvertToPage();

        // the title shows the name of the season
        view.seasonPassUI.seasonNameText = root.Find("title")!.Get<Text>();
        view.thisPage.onEnterPage.Add(view.OnEntePage);
        view.thisPage.onExitPage.Add(view.seasonPassUI.Dispose);
        return view.thisPage;
    }

    static void ClosePopup() => Send(new TriggerClosePopup());

    void OnEntePage()
    {
        var season = CurrentSeason.SeasonOfPlayerPass;
        if (season is null)
        {
            // waits one frame, because the popup is still opening
            CallLater(0, ClosePopup);
            return;
        }

        seasonId = season.id;
        seasonPassUI.Fill(season, ClosePopup);
        SeasonPassController.MarkSeasonAsSeen(season.id);
        houseFront?.OpenAllShutters(season);
        premiumButton?.SetProduct(CurrentSeason.AllSeasonsSettings.premiumGameproductId, OnBuyPremium, extraInfo: "", textButton: "");
    }

    static void OnBuyPremium()
    {
        Send(new OnSeasonPassPremiumBought());
        ClosePopup();
    }

    protected override void OnStep()
    {
        var sellsPremium = premiumButton is not null;
        if (!sellsPremium || !HelperCore.IsFrameToUpdate())
            return;

        // while the popup is closed, prepares the button for the next time. An open popup doesn't hide its button, but closes
        if (!thisPage.isPageEnabled)
            premiumButton!.Object.SetActive(CurrentSeason.CanBuyPremium);
        else if (IsOfferOutdated() && !premiumButton!.IsBuying)
            ClosePopup();
    }

    /// <summary>Returns whether a late payment has brought the pass, or a new season has begun, whose pass the player could buy by mistake.</summary>
    bool IsOfferOutdated()
    {
        var season = CurrentSeason.SeasonOfPlayerPass;
        if (season is null)
            return false;

        var hasNewSeason = season.id != seasonId;
        return hasNewSeason || CurrentSeason.PlayerPass.premium;
    }
}
