using Vantor.League;
using static Vantor.UI.Kit.LeaguePageElementFactory;

namespace Vantor.UI;

/// <summary>The page that shows all divisions of the league. The player joins the league here.</summary>
public class DivisionMenuView : Component, IRestorableSelection
{
    const string JOIN_NOW_LOCALIZATION = "join_now";
    const float PanelWidth = 880, PanelHeight = 176, RegistrationWidth = 250, ArrowSize = 64;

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

    /// <summary>The number of the division that the player can join, from 1.</summary>
    static int JoinableDivisionOrder => GameData.League.playerLeague?.GetNextDivision()?.order ?? 1;

    public static DivisionMenuView Build(SceneObject page, LeagueMenuController menu)
    {
        var root = page.AddChild("divisions").FillParent();
        return root.Add<DivisionMenuView>(view =>
        {
            view.menu = menu;
            (view.leagueUI, view.divisionLeagueUI) = AddHeader(root, menu.CloseLeague);
            ShowRegistrationEnd(view.leagueUI);
            view.leftDivisionButton = AddArrowButton(root, "left", Anchor.Left, offsetX: Theme.SpacingL, view.PreviousDivision);
            view.rightDivisionButton = AddArrowButton(root, "right", Anchor.Right, offsetX: -Theme.SpacingL, view.NextDivision);
            view.BuildPanel(root.AddChild("division").PinAt(Anchor.Bottom, size: new(PanelWidth, PanelHeight), offset: new(0, Theme.SpacingL)));
        });
    }

    /// <summary>Makes the header's only timer show the end of the registration, not of the league, because the player hasn't joined yet.</summary>
    static void ShowRegistrationEnd(UILeague header)
    {
        header.endRegistrationTimer = header.endLeagueTimer;
        header.endLeagueTimer = null;
    }

    static SceneObject AddArrowButton(SceneObject root, string icon, Vector2 anchor, float offsetX, Action onClick)
    {
        var arrow = root.AddIconButton(ButtonStyle.Navigation, icon, onClick, ArrowSize, icon);
        return arrow.Object.PinAt(anchor, size: new(ArrowSize), offset: new(offsetX, 0));
    }

    /// <summary>Builds the panel about the division: its prizes at the left, its rules in the middle, and the registration at the right.</summary>
    void BuildPanel(SceneObject panel)
    {
        panel.AddBackground(Theme.Panel);
        BuildPrizes(panel);

        var ruleColumn = panel.AddColumn(spacing: Theme.SpacingXS, name: "ways").PinAt(Anchor.Left, size: new(290, PanelHeight), offset: new(272, 3));
        ruleColumn.CentreChildrenVertically();
        ruleTexts = LeagueRuleTextFactory.AddPromotionRuleRows(ruleColumn, width: 290);

        BuildRegistration(panel.AddChild("join").PinAt(Anchor.Right, size: new(RegistrationWidth, 130), offset: new(-Theme.SpacingL, 2)));
    }

    void BuildPrizes(SceneObject panel)
    {
        panel.AddText(GetLeagueText("prizes"), Theme.Label).PinAt(Anchor.TopLeft, size: new(300, 22), offset: new(Theme.SpacingL, -14));

        var prizes = panel.AddChild("prizes").PinAt(Anchor.BottomLeft, size: new(240, 96), offset: new(Theme.SpacingL, 34));
        rewardsGridView = prizes.AddRewardsGrid();
        rewardsGridView.FillParent();
        rewardsGridView.Object.AlignChildren(Anchor.Left);

        divisionNetworthText = panel.AddEmptyText(Theme.Label);
        divisionNetworthText.PinAt(Anchor.BottomLeft, size: new(240, 22), offset: new(Theme.SpacingL, 12));
    }

    /// <summary>Adds the button with which the player joins the league, and the texts that are shown below it or in its place.</summary>
    void BuildRegistration(SceneObject area)
    {
        registerButton = area.AddCostButton("", width: RegistrationWidth, name: "register");
        registerButton.PinAt(Anchor.Top, size: new(RegistrationWidth, 74));

        closedDivisionText = area.AddEmptyText(Theme.Message);
        closedDivisionText.FillParent();

        var lastChanceStyle = Theme.Label with { FontSize = 16, Colour = Theme.Red, Align = TextAlign.Centre };
        lastChanceRegistrationPainel = area.AddText(GetLeagueText("last_chance"), lastChanceStyle).Object;
        lastChanceRegistrationPainel.PinAt(Anchor.Bottom, size: new(RegistrationWidth, 44));

        var registrationEndStyle = Theme.Label with { FontSize = 15, Align = TextAlign.Centre };
        endTimerToRegistrationPainel = area.AddText(GetLeagueText("register_until_friday"), registrationEndStyle).Object;
        endTimerToRegistrationPainel.PinAt(Anchor.Bottom, size: new(RegistrationWidth, 44));
    }

    public void OnEnterPage()
    {
        divisionsList = [.. GameData.League.settingsLeagueData.divisions];
        SetDivision(JoinableDivisionOrder);
    }

    public void SetDivision(int divisionOrder)
    {
        var index = divisionsList.FindIndex(division => division.order == divisionOrder);
        if (index >= 0)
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

    /// <summary>Returns whether the player can join this division.</summary>
    static bool IsPlayerDivision(DivisionData division) => division.id == GameData.League.playerLeague?.GetNextDivision()?.id;

    /// <summary>Returns whether the player can still join after the end of the registration, because a popup is open, for example to buy coins.</summary>
    static bool CanStillJoinAfterPopup(DateTime registrationEnd) => ExpiryGracePeriod.IsStillAvailable(registrationEnd);

    /// <summary>Updates the page after the registration has ended.</summary>
    async Task ReloadAfterRegistration(DateTime registrationEnd)
    {
        while (CanStillJoinAfterPopup(registrationEnd))
            await Wait.NextFrame();
        if (IsDestroyed || menu.currentMenu != LeagueMenu.DIVISIONS_MENU)
            return;

        await menu.ReloadLeague();
        if (!IsDestroyed && menu.currentMenu == LeagueMenu.DIVISIONS_MENU)
            UpdateView();
    }

    void UpdateView()
    {
        // a player who has joined the league sees another part of its page
        if (GameData.League.playerLeague?.status == RegisterLeagueStatus.REGISTERED)
        {
            menu.UpdateSate();
            return;
        }

        ShowHall();
        ShowRegistration();

        // the arrows lead to the divisions before and after this one
        leftDivisionButton.SetActive(currentIndex > 0);
        rightDivisionButton.SetActive(currentIndex + 1 < divisionsList.Count);

        var registrationEnd = GameData.League.RegistrationEnd;
        leagueUI.Fill(GameData.League.league, onRegistrationEnded: () => ReloadAfterRegistration(registrationEnd).Forget());
        divisionLeagueUI.Fill(currentDivision);
        if (GameData.League.playerLeague?.status == RegisterLeagueStatus.REGISTERING)
            WaitForGroupInPopup();
    }

    /// <summary>Replaces this page by a popup until the server has found a league group for the player.</summary>
    void WaitForGroupInPopup()
    {
        menu.SetMenu(LeagueMenu.NONE, reload: false);
        Send(new TriggerOpenPopup(LeaguePageNames.Registering));
    }

    /// <summary>Shows the current division's hall, prizes and rules.</summary>
    void ShowHall()
    {
        var division = currentDivision;
        menu.hall.ShowDivision(division.order, canEnter: IsPlayerDivision(division));
        menu.hall.ShowItems([], hasBonus: static _ => false, isAnimated: false);
        rewardsGridView.FillRewards(division.GetPossibleRewards());
        LeagueRuleTextFactory.ShowDivisionRules(ruleTexts, division);
        divisionNetworthText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.League, "league_worth"), division.networth);
    }

    /// <summary>Shows the button for the registration if the player can join the current division, otherwise the reason why not.</summary>
    void ShowRegistration()
    {
        var division = currentDivision;
        var canJoin = IsPlayerDivision(division);
        var price = division.registerCostSc > 0 ? division.GetRegisterCost() : null;
        registerButton.Object.SetActive(canJoin);
        registerButton.FillCheckCostButton(() => RegisterLeague().Forget(), StringTables.Get(TextTables.League, JOIN_NOW_LOCALIZATION), price);

        var isLastChance = GameData.League.HasLatestVacancies();
        lastChanceRegistrationPainel.SetActive(canJoin && isLastChance);
        endTimerToRegistrationPainel.SetActive(canJoin && !isLastChance);

        var isTooHigh = division.order > JoinableDivisionOrder;
        var reasonKey = isTooHigh ? "division_above" : "division_below";
        closedDivisionText.Content = canJoin ? "" : StringTables.Get(TextTables.League, reasonKey);
    }

    async Task RegisterLeague()
    {
        var result = await GameData.League.RegisterPlayer();
        if (IsDestroyed)
            return;

        if (result.isSuccess)
            UpdateView();
        else
            await menu.OpenPopupErrorOrMaintaincePopup();
    }
}
