namespace Vantor;

/// <summary>Shows the requirements of a locked map pin, and the button with which the player pays for unlocking it.</summary>
public class ComponentPreAuctionUnlockRequirements : Component
{
    public CostButtonUI purchasePinButton = null!;

    /// <summary>The parent object of the buttons that enter the auction. They are hidden while the map pin is locked.</summary>
    public SceneObject groupEnterButttons = null!;
    public SceneObject tagCompleteRequirementsFirst = null!, groupRequirements = null!, fallbackMessageGroup = null!;
    public GroupRequirementElements[] groupRequirementElements = [];

    /// <summary>The icons of a requirement: first for one that isn't met, then for one that is met.</summary>
    public Picture?[] completedOptions = [];
    public SceneObject thisVisual = null!;

    string currentPinId = "";

    static PlayerMapPinServerData PinStates => GameData.Player.mapPinsData;

    /// <summary>Lets the requirements take the place of the entry buttons at the bottom of the panel while the map pin is locked.</summary>
    public void ReplaceWhileLocked(SceneObject entryButtons)
    {
        groupEnterButttons = entryButtons;
        Object.SetAsLastSibling();
    }

    /// <summary>
    /// Shows the requirements of a locked map pin and, when they are met, a button that pays for the pin. For an unlocked pin, shows the entry buttons instead.
    /// </summary>
    public void Fill(string pinId)
    {
        currentPinId = pinId;
        var pin = GameData.MapPinSettings.GetGameplayPinDataById(pinId);
        if (pin is null)
        {
            // without settings, the pin has no requirements
            groupEnterButttons.SetActive(true);
            SetVisualState(shown: false);
            return;
        }

        var isBought = PinStates.playerPins.HasAccessToPin(pin);
        var areRequirementsMet = FillRequirements(pin);
        var isUnlocked = isBought && areRequirementsMet;
        groupRequirements.SetActive(!isUnlocked);
        groupEnterButttons.SetActive(isUnlocked);
        tagCompleteRequirementsFirst.SetActive(!areRequirementsMet);
        FillPurchaseButton(pin, canBuy: areRequirementsMet && !isBought);
        SetVisualState(shown: !isUnlocked);
    }

    void FillPurchaseButton(GameplayPinData pin, bool canBuy)
    {
        purchasePinButton.Object.SetActive(canBuy);
        if (canBuy)
            purchasePinButton.FillCheckCostButton(() => PurchasePin().Forget(), StringTables.Get(TextTables.Common, "mappin_purchase_button"), pin.unlockCost);
    }

    /// <summary>Shows the requirements of the map pin's auction. Returns whether the player meets all of them.</summary>
    bool FillRequirements(GameplayPinData pin)
    {
        foreach (var row in groupRequirementElements)
            row.group.SetActive(false);

        var auction = FindAuctionToUnlock(pin);
        var results = auction?.GetPlayableResults() ?? [];
        foreach (var (type, isMet) in results)
        {
            // some types of requirements have no row in this panel
            var row = Array.Find(groupRequirementElements, candidate => candidate.type == type);
            if (row is not null)
                ShowRequirement(row, FindRequirement(auction!, type), isMet);
        }

        // a message takes the place of the rows if all of them are hidden
        var hasVisibleRow = Array.Exists(groupRequirementElements, static row => row.group.IsActiveSelf);
        fallbackMessageGroup.SetActive(!hasVisibleRow);
        return results.TrueForAll(static result => result.IsMet);
    }

    static RequirementData? FindRequirement(SettingsAuctionData auction, RequirementsType type) =>
        Array.Find(auction.playableWhen, requirement => requirement.requirementSubType == type);

    /// <summary>Returns the last auction whose requirements the player meets. If there is none, returns the last auction of the map pin.</summary>
    static SettingsAuctionData? FindAuctionToUnlock(GameplayPinData pin) =>
        pin.FindLastAuction(mustBePlayable: true) ?? pin.FindLastAuction(mustBePlayable: false);

    void ShowRequirement(GroupRequirementElements row, RequirementData? requirement, bool isMet)
    {
        row.group.SetActive(true);
        row.iconCompleted.Picture = completedOptions[isMet ? 1 : 0];
        var text = StringTables.Get(TextTables.Common, row.localizationEntry);
        row.text.Content = TextFormat.FillPlaceholders(text, GetRequirementValue(requirement));
    }

    /// <summary>Returns the part of the text that differs between requirements of the same type, such as the player level.</summary>
    static string GetRequirementValue(RequirementData? requirement) => requirement?.requirementSubType switch
    {
        RequirementsType.COMPLETED_OTHER_PIN_GOALS => GameData.MapPinSettings.GetGameplayPinDataById(requirement.value)?.GetFullNameByLocationPlace() ?? "",
        RequirementsType.LEVEL_NETWORTH => StringTables.Get(TextTables.NetworthLevels, $"networth_level{requirement.value}"),
        RequirementsType.LEVEL => requirement.value,
        _ => "",
    };

    async Task PurchasePin()
    {
        purchasePinButton.DisableButton(true);
        try
        {
            await PinStates.BuyPin(currentPinId);
        }
        finally
        {
            // shows the entry buttons if the purchase was successful, otherwise the purchase button again
            Fill(currentPinId);

            // makes the entry buttons ignore taps for a moment, because they appear where the player has just tapped
            groupEnterButttons.GetAllInBranch<AccidentalTapGuard>().ForEach(static button => button.Restart());
        }
    }

    /// <summary>Shows or hides this whole part of the panel.</summary>
    public void SetVisualState(bool shown) => thisVisual.SetActive(shown);

    public static ComponentPreAuctionUnlockRequirements Build(SceneObject parent)
    {
        var root = parent.AddColumn(spacing: Theme.SpacingXS, name: "requirements");
        return root.Add<ComponentPreAuctionUnlockRequirements>(view =>
        {
            view.thisVisual = root;
            view.tagCompleteRequirementsFirst = root.AddText(new LocalizedText(TextTables.Map, "requirements_first"),
                Theme.Heading with { FontSize = 18, Align = TextAlign.Centre }).Object;

            var iconIfNotMet = Icons.Get("lock");
            var iconIfMet = Icons.Get("check_circle");
            view.completedOptions = [iconIfNotMet, iconIfMet];
            view.BuildRequirements(root);
            view.purchasePinButton = root.AddCostButton("", name: "purchase");
        });
    }

    /// <summary>Builds a row for each type of requirement. Only the rows for the requirements of the shown map pin are visible.</summary>
    void BuildRequirements(SceneObject parent)
    {
        groupRequirements = parent.AddColumn(spacing: 6, padding: new Insets(Theme.SpacingS, Theme.SpacingXS), name: "list");
        groupRequirements.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);
        groupRequirementElements =
        [
            AddRow(RequirementsType.LEVEL, "pin_requirement_level"),
            AddRow(RequirementsType.COMPLETED_OTHER_PIN_GOALS, "pin_requirement_other_pin"),
            AddRow(RequirementsType.LEVEL_NETWORTH, "pin_requirement_networth"),
            AddRow(RequirementsType.ONE_NORMAL_COLLECTION_COMPLETED_BY_RARITY, "pin_requirement_collection"),
        ];

        // replaces the rows if the map pin has none of these requirements
        fallbackMessageGroup = groupRequirements.AddText(new LocalizedText(TextTables.Map, "nothing_missing"), Theme.Label).Object;
    }

    GroupRequirementElements AddRow(RequirementsType type, string textKey)
    {
        var row = groupRequirements.AddRow(spacing: Theme.SpacingXS, name: type.ToString()).CentreChildrenVertically();
        var icon = row.AddIcon("lock", 24);
        var text = row.AddEmptyText(Theme.CardName with { FontSize = 16, Align = TextAlign.Left });
        text.Object.SetSize(grow: 1);
        return new(type, row, icon, textKey, text);
    }

    /// <summary>A row that shows one type of requirement.</summary>
    /// <param name="localizationEntry">The key of the row's text in the text table <see cref="TextTables.Common"/>.</param>
    public sealed record GroupRequirementElements(RequirementsType type, SceneObject group, Image iconCompleted, string localizationEntry, Text text);
}
