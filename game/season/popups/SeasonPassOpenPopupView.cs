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

    /// <summary>Builds pictures of two rewards side by side, a text about the pass, and the button that buys it.</summary>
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
        var view = root.Add<SeasonPassOpenPopupView>(created => created.seasonPassUI = root.Add<UISeasonPass>());
        var dialog = root.AddDialogWithUntranslatedTitle(title: "", panel => addContent(panel, view), PopupWidth, close: ClosePopup);

        // the title is the name of the season, which is set when the popup opens
        view.seasonPassUI.seasonNameText = root.Find("title")!.Get<Text>();

        view.thisPage = dialog.ConvertToPage();
        view.thisPage.onEnterPage.Add(view.OnEntePage);
        view.thisPage.onExitPage.Add(view.seasonPassUI.Dispose);
        return view.thisPage;
    }

    static void ClosePopup() => Send(new TriggerClosePopup());

    /// <summary>Shows the season of the player's pass. Closes the popup if there is none.</summary>
    void OnEntePage()
    {
        var season = CurrentSeason.SeasonOfPlayerPass;
        if (season is null)
        {
            // waits one frame, because the popup is still opening
            CallLater(seconds: 0, ClosePopup);
            return;
        }

        seasonId = season.id;
        seasonPassUI.Fill(season, onTimesUp: ClosePopup);
        SeasonPassController.MarkSeasonAsSeen(season.id);

        // of the two popups, one has the picture of the house, and the other one the buy button
        houseFront?.OpenAllShutters(season);
        premiumButton?.SetProduct(CurrentSeason.AllSeasonsSettings.premiumGameproductId, OnBuyPremium, extraInfo: "", textButton: "");
    }

    static void OnBuyPremium()
    {
        Send(new OnSeasonPassPremiumBought());
        ClosePopup();
    }

    /// <summary>Closes the popup that sells the pass when the offer is outdated. While it is closed, updates whether it has a buy button.</summary>
    protected override void OnStep()
    {
        // only one of the two popups sells the pass. It is checked in every 15th frame
        if (premiumButton is null || !HelperCore.IsFrameToUpdate())
            return;

        var isPopupOpen = thisPage.isPageEnabled;
        if (!isPopupOpen)
            premiumButton.Object.SetActive(CurrentSeason.CanBuyPremium);
        else if (IsOfferOutdated() && !premiumButton.IsBuying)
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
