using Vantor.League;
using static Vantor.UI.Kit.LeaguePageElementFactory;

namespace Vantor.UI;

/// <summary>The page that shows all divisions of the league. The player joins the league here.</summary>
public class DivisionMenuView : Component, IRestorableSelection
{
    const string JOIN_NOW_LOCALIZATION = "join_now";
    const float PanelWidth = 880, PanelHeight = 176, ArrowSize = 64;

    public UILeague leagueUI = null!;
    public UIDivisionLeague divisionLeagueUI = null!;
    public SceneObject leftDivisionButton = null!, rightDivisionButton = null!, lastChanceRegistrationPainel = null!, endTimerToRegistrationPainel = null!;
    public CostButtonUI registerButton = null!;
    public RewardsGridView rewardsGridView = null!;
    public Text closedDivisionText = null!, divisionNetworthText = null!;

    LeagueMenuController menu = null!;
    Text[] ruleTexts = [];
    List<DivisionData> divisionsList = [];
    int currentIndex;

    public int? SelectionIndex => divisionsList.ElementAtOrDefault(currentIndex)?.order;

    DivisionData currentDivision => divisionsList[currentIndex];

    public static DivisionMenuView Build(SceneObject page, LeagueMenuController menu)
    {
        var root = page.AddChild("divisions").FillParent();
        return root.Add<DivisionMenuView>(view =>
        {
            view.menu = menu;
            (view.leagueUI, view.divisionLeagueUI) = AddHeader(root, menu.CloseLeague);

            // the header has a single timer. Here it shows the end of the registration, not of the league, because the player hasn't joined yet
            view.leagueUI.endRegistrationTimer = view.leagueUI.endLeagueTimer;
            view.leagueUI.endLeagueTimer = null;
            view.leftDivisionButton = AddArrow("left", 0, view.PreviousDivision);
            view.rightDivisionButton = AddArrow("right", 1, view.NextDivision);
            view.BuildPanel(root.AddChild("division").PinAt(Anchor.Bottom, size: new(PanelWidth, PanelHeight), offset: new(0, Theme.SpacingL)));
        });

        SceneObject AddArrow(string icon, float anchorX, Action onClick) =>
            root.AddIconButton(ButtonStyle.Navigation, icon, onClick, ArrowSize, icon).Object
                .PinAt(new(anchorX, 0.5f), size: new(ArrowSize), offset: new(anchorX == 0 ? Theme.SpacingL : -Theme.SpacingL, 0));
    }

    void BuildPanel(SceneObject panel)
    {
        panel.AddBackground(Theme.Panel);
        panel.AddText(GetLeagueText("prizes"), Theme.Label).PinAt(Anchor.TopLeft, size: new(300, 22), offset: new(Theme.SpacingL, -14));
        var prizes = panel.AddChild("prizes").PinAt(Anchor.BottomLeft, size: new(240, 96), offset: new(Theme.SpacingL, 34));
        rewardsGridView = prizes.AddRewardsGrid();
        rewardsGridView.FillParent();
        rewardsGridView.Object.AlignChildren(Anchor.Left);
        divisionNetworthText = panel.AddEmptyText(Theme.Label);
        divisionNetworthText.PinAt(Anchor.BottomLeft, size: new(240, 22), offset: new(Theme.SpacingL, 12));
        var ruleColumn = panel.AddColumn(spacing: Theme.SpacingXS, name: "ways").PinAt(Anchor.Left, size: new(290, PanelHeight), offset: new(272, 3));
        ruleColumn.CentreChildrenVertically();
        ruleTexts = LeagueRuleTextFactory.AddPromotionRuleRows(ruleColumn, 290);
        var side = panel.AddChild("join").PinAt(Anchor.Right, size: new(250, 130), offset: new(-Theme.SpacingL, 2));
        registerButton = side.AddCostButton("", width: 250, name: "register");
        registerButton.PinAt(Anchor.Top, size: new(250, 74));
        closedDivisionText = side.AddEmptyText(Theme.Message);
        closedDivisionText.FillParent();
        lastChanceRegistrationPainel = side.AddText(GetLeagueText("last_chance"),
            Theme.Label with { FontSize = 16, Colour = Theme.Red, Align = TextAlign.Centre }).Object
            .PinAt(Anchor.Bottom, size: new(250, 44));
        endTimerToRegistrationPainel = side.AddText(GetLeagueText("register_until_friday"), Theme.Label with { FontSize = 15, Align = TextAlign.Centre }).Object
            .PinAt(Anchor.Bottom, size: new(250, 44));
    }

    public void OnEnterPage()
    {
        divisionsList = [.. GameData.League.settingsLeagueData.divisions];
        SetDivision(GameData.League.playerLeague?.GetNextDivision()?.order ?? 1);
    }

    public void SetDivision(int divisionOrder)
    {
        if (divisionsList.FindIndex(division => division.order == divisionOrder) is >= 0 and var index)
            SetIndexDivisionView(index);
    }

    public void SetIndexDivisionView(int index)
    {
        currentIndex = Math.Clamp(index, 0, divisionsList.Count - 1);
        UpdateView();
    }

    public void RestoreSelection(int divisionOrder) => SetDivision(divisionOrder);

    public void NextDivision() => SetIndexDivisionView(currentIndex + 1);

    public void PreviousDivision() => SetIndexDivisionView(currentIndex - 1);

    static bool IsPlayerDivision(DivisionData division) => division.id == GameData.League.playerLeague?.GetNextDivision()?.id;

    /// <summary>Updates the page after the registration has ended, but not while the player is still buying coins in order to join.</summary>
    async Task ReloadAfterRegistration(DateTime registrationEnd)
    {
        while (ExpiryGracePeriod.IsStillAvailable(registrationEnd))
            await Wait.NextFrame();
        if (IsDestroyed || menu.currentMenu != LeagueMenu.DIVISIONS_MENU)
            return;

        await menu.ReloadLeague();
        if (!IsDestroyed && menu.currentMenu == LeagueMenu.DIVISIONS_MENU)
            UpdateView();
    }

    void UpdateView()
    {
        if (GameData.League.playerLeague?.status == RegisterLeagueStatus.REGISTERED)
        {
            menu.UpdateSate();
            return;
        }

        var division = currentDivision;
        var isOwn = IsPlayerDivision(currentDivision);
        var isLastChance = GameData.League.HasLatestVacancies();
        menu.hall.ShowDivision(division.order, isOwn);
        menu.hall.ShowItems([], static _ => false, isAnimated: false);
        rewardsGridView.FillRewards(division.GetPossibleRewards());
        LeagueRuleTextFactory.ShowDivisionRules(ruleTexts, division);
        divisionNetworthText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.League, "league_worth"), division.networth);
        leftDivisionButton.SetActive(currentIndex > 0);
        rightDivisionButton.SetActive(currentIndex + 1 < divisionsList.Count);
        registerButton.Object.SetActive(isOwn);
        registerButton.FillCheckCostButton(() => RegisterLeague().Forget(), StringTables.Get(TextTables.League, JOIN_NOW_LOCALIZATION),
            division.registerCostSc > 0 ? division.GetRegisterCost() : null);
        var isHigherDivision = division.order > (GameData.League.playerLeague?.GetNextDivision()?.order ?? 1);
        closedDivisionText.Content = isOwn ? "" : StringTables.Get(TextTables.League, isHigherDivision ? "division_above" : "division_below");
        lastChanceRegistrationPainel.SetActive(isOwn && isLastChance);
        endTimerToRegistrationPainel.SetActive(isOwn && !isLastChance);
        var registrationEnd = GameData.League.RegistrationEnd;
        leagueUI.Fill(GameData.League.league, onRegistrationEnded: () => ReloadAfterRegistration(registrationEnd).Forget());
        divisionLeagueUI.Fill(division);
        if (GameData.League.playerLeague?.status != RegisterLeagueStatus.REGISTERING)
            return;

        menu.SetMenu(LeagueMenu.NONE, reload: false);
        Send(new TriggerOpenPopup(LeaguePageNames.Registering));
    }

    async Task RegisterLeague()
    {
        var answer = await GameData.League.RegisterPlayer();
        if (IsDestroyed)
            return;

        if (answer is { isSuccess: true })
            UpdateView();
        else
            await menu.OpenPopupErrorOrMaintaincePopup();
    }
}
