using Vantor.League;
using static Vantor.UI.Kit.LeaguePageElementFactory;

namespace Vantor.UI;

/// <summary>The page that shows all divisions of the league. The player joins the league here.</summary>
public class DivisionMenuView : Component, IRestorableSelection
{
    const string JOIN_NOW_LOCALIZATION = "join_now";
    const float PanelWidth = 880, PanelHeight = 176, RegistrationWidth = 250, ArrowSize = 64;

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
            view.leftDivisionButton = AddArrowButton(root, "left", Anchor.Left, offsetX: Theme.SpacingL, view.PreviousDivision);
            view.rightDivisionButton = AddArrowButton(root, "right", Anchor.Right, offsetX: -Theme.SpacingL, view.NextDivision);

            var panel = root.AddChild("division").PinAt(Anchor.Bottom, size: new(PanelWidth, PanelHeight), offset: new(0, Theme.SpacingL));
            panel.Add<TallWindowShift>(static panel => panel.Enlargement = 1.38f);
            view.BuildPanel(panel);
        });
    }

    static SceneObject AddArrowButton(SceneObject root, string icon, Vector2 anchor, float offsetX, Action onClick)
    {
        var arrow = root.AddIconButton(ButtonStyle.Navigation, icon, onClick, ArrowSize, icon);
        arrow.Object.Add<TallWindowShift>(static arrow => arrow.Enlargement = 1.5f);
        return arrow.Object.PinAt(anchor, size: new(ArrowSize), offset: new(offsetX, 0));
    }

    /// <summary>Builds the panel about the division: its prizes at the left, its rules in the middle, and the registration at the right.</summary>
    void BuildPanel(SceneObject panel)
    {
        panel.AddBackground(Theme.Panel);
        BuildPrizes(panel);

        const float rulesX = 272, rulesWidth = 290;
        var ruleColumn = panel.AddColumn(spacing: Theme.SpacingXS, name: "ways").CentreChildrenVertically();
        ruleColumn.PinAt(Anchor.Left, size: new(rulesWidth, PanelHeight), offset: new(rulesX, 3));
        ruleTexts = LeagueRuleTextFactory.AddPromotionRuleRows(ruleColumn, rulesWidth);

        const float registrationHeight = 130;
        var registrationArea = panel.AddChild("join");
        registrationArea.PinAt(Anchor.Right, size: new(RegistrationWidth, registrationHeight), offset: new(-Theme.SpacingL, 2));
        BuildRegistration(registrationArea);
    }

    /// <summary>Adds the word "prizes", the division's possible rewards below it, and the net worth that the division gives at the bottom.</summary>
    void BuildPrizes(SceneObject panel)
    {
        const float titleTop = 14, textHeight = 22;
        var title = panel.AddText(GetLeagueText("prizes"), Theme.Label);
        title.PinAt(Anchor.TopLeft, size: new(300, textHeight), offset: new(Theme.SpacingL, -titleTop));

        // heights above the lower edge of the panel
        const float rewardsY = 34, networthY = 12;
        const float width = 240, rewardsHeight = 96;
        var rewards = panel.AddChild("prizes").PinAt(Anchor.BottomLeft, size: new(width, rewardsHeight), offset: new(Theme.SpacingL, rewardsY));
        rewardsGridView = rewards.AddRewardsGrid();
        rewardsGridView.FillParent();
        rewardsGridView.Object.AlignChildren(Anchor.Left);

        divisionNetworthText = panel.AddEmptyText(Theme.Label);
        divisionNetworthText.PinAt(Anchor.BottomLeft, size: new(width, textHeight), offset: new(Theme.SpacingL, networthY));
    }

    /// <summary>Adds the button with which the player joins the league, and the texts that are shown below it or in its place.</summary>
    void BuildRegistration(SceneObject area)
    {
        const float buttonHeight = 74;
        registerButton = area.AddCostButton("", width: RegistrationWidth, name: "register");
        registerButton.PinAt(Anchor.Top, size: new(RegistrationWidth, buttonHeight));

        // replaces the button if the player can't join this division
        closedDivisionText = area.AddEmptyText(Theme.Message);
        closedDivisionText.FillParent();

        // one of these two texts is shown below the button
        var lastChanceStyle = Theme.Label with { FontSize = 16, Colour = Theme.Red, Align = TextAlign.Centre };
        lastChanceRegistrationPainel = AddTextBelowButton(area, "last_chance", lastChanceStyle);
        var registrationEndStyle = Theme.Label with { FontSize = 15, Align = TextAlign.Centre };
        endTimerToRegistrationPainel = AddTextBelowButton(area, "register_until_friday", registrationEndStyle);
    }

    static SceneObject AddTextBelowButton(SceneObject area, string textKey, TextStyle style)
    {
        const float height = 44;
        var text = area.AddText(GetLeagueText(textKey), style);
        return text.Object.PinAt(Anchor.Bottom, size: new(RegistrationWidth, height));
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

    static bool IsPlayerDivision(DivisionData division) => division.id == GameData.League.playerLeague?.GetNextDivision()?.id;

    /// <summary>Returns whether this is the division that the player can join.</summary>
    static bool CanJoin(DivisionData division) => IsPlayerDivision(division);

    /// <summary>Returns whether the player can join after the end of the registration. This is possible while a popup is open, such as the store, and for some
    /// seconds afterwards.</summary>
    static bool CanJoinAfterEnd(DateTime registrationEnd) => ExpiryGracePeriod.IsStillAvailable(registrationEnd);

    /// <summary>True while this page is open.</summary>
    bool IsOpen => !IsDestroyed && menu.currentMenu == LeagueMenu.DIVISIONS_MENU;

    /// <summary>Updates the page after the end of the registration, as soon as the player can't join any more.</summary>
    async Task ReloadAfterRegistration(DateTime registrationEnd)
    {
        await HelperCore.WaitUntil(() => !CanJoinAfterEnd(registrationEnd));
        if (!IsOpen)
            return;

        await menu.ReloadLeague();
        if (IsOpen)
            UpdateView();
    }

    /// <summary>Shows the selected division, and what the player can do there.</summary>
    void UpdateView()
    {
        // a player who has joined the league sees another part of its page
        if (GameData.League.playerLeague?.status == RegisterLeagueStatus.REGISTERED)
        {
            menu.OpenMenuForStatus();
            return;
        }

        ShowHall();
        ShowRegistration();

        // the arrows lead to the divisions before and after this one
        leftDivisionButton.SetActive(currentIndex > 0);
        rightDivisionButton.SetActive(currentIndex + 1 < divisionsList.Count);

        // the countdown in the header calls ReloadAfterRegistration when it ends
        var registrationEnd = GameData.League.RegistrationEnd;
        menu.header.Fill(currentDivision, registrationEnd, () => ReloadAfterRegistration(registrationEnd).Forget());
        if (GameData.League.playerLeague?.status == RegisterLeagueStatus.REGISTERING)
            ShowRegisteringPopup();
    }

    /// <summary>Replaces this page by a popup until the server has found a league group for the player.</summary>
    void ShowRegisteringPopup()
    {
        menu.SetMenu(LeagueMenu.NONE, reload: false);
        Send(new TriggerOpenPopup(LeaguePageNames.Registering));
    }

    /// <summary>Shows the current division's hall, prizes and rules.</summary>
    void ShowHall()
    {
        var division = currentDivision;
        menu.hall.ShowDivision(division.order, canEnter: CanJoin(division));

        // the plinths are empty until the player has joined and selected items
        menu.hall.ShowItems(slots: [], hasBonus: static _ => false, isAnimated: false);
        rewardsGridView.FillRewards(division.GetPossibleRewards());
        LeagueRuleTextFactory.ShowDivisionRules(ruleTexts, division);

        // each division adds an amount to the net worth of its players
        divisionNetworthText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.League, "league_worth"), division.networth);
    }

    /// <summary>Shows the button for the registration if the player can join the current division, otherwise the reason why not.</summary>
    void ShowRegistration()
    {
        var division = currentDivision;
        var canJoin = CanJoin(division);
        registerButton.Object.SetActive(canJoin);
        FillRegisterButton(division);

        // the text below the button
        var isLastChance = GameData.League.HasLatestVacancies();
        lastChanceRegistrationPainel.SetActive(canJoin && isLastChance);
        endTimerToRegistrationPainel.SetActive(canJoin && !isLastChance);

        // the text that replaces the button
        var reasonKey = division.order > JoinableDivisionOrder ? "division_above" : "division_below";
        closedDivisionText.Content = canJoin ? "" : StringTables.Get(TextTables.League, reasonKey);
    }

    void FillRegisterButton(DivisionData division)
    {
        var isFree = division.registerCostSc <= 0;
        var price = isFree ? null : division.GetRegisterCost();
        var text = StringTables.Get(TextTables.League, JOIN_NOW_LOCALIZATION);
        registerButton.FillCheckCostButton(() => RegisterLeague().Forget(), text, price);
    }

    async Task RegisterLeague()
    {
        var result = await GameData.League.RegisterPlayer();
        if (IsDestroyed)
            return;

        if (result.isSuccess)
            UpdateView();
        else
            await menu.ExplainFailedRequest();
    }
}
