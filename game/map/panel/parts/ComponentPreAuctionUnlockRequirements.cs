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

    static PlayerMapPinServerData PinStates => GameData.Get<RuntimePlayerMapPinsServerDataScriptable>().Data;

    public void Fill(string pinId)
    {
        currentPinId = pinId;
        if (GameData.MapPinSettings.GetGameplayPinDataById(pinId) is not { } pin)
        {
            groupEnterButttons.SetActive(true);
            SetVisualState(false);
            return;
        }

        var isBought = PinStates.playerPins.HasAccessToPin(pin);
        var isMet = FillRequirements(pin);
        groupRequirements.SetActive(!isBought || !isMet);
        groupEnterButttons.SetActive(isMet && isBought);
        tagCompleteRequirementsFirst.SetActive(!isMet);
        purchasePinButton.Object.SetActive(isMet && !isBought);
        if (isMet && !isBought)
            purchasePinButton.FillCheckCostButton(() => PurchasePin().Forget(), StringTables.Get(TextTables.Common, "mappin_purchase_button"), pin.unlockCost);
        SetVisualState(!isBought || !isMet);
    }

    bool FillRequirements(GameplayPinData pin)
    {
        foreach (var element in groupRequirementElements)
            element.group.SetActive(false);
        var (_, auctionOffer) = pin.GetLastUnlockedPinAuctionOrder(needUnlocked: true) is { Auction: not null } unlocked ? unlocked
            : pin.GetLastUnlockedPinAuctionOrder(needUnlocked: false);
        var isMet = true;
        var isExplained = false;
        foreach (var (type, isRequirementMet) in auctionOffer?.auction?.GetPlayableResults() ?? [])
        {
            isMet &= isRequirementMet;
            if (Array.Find(groupRequirementElements, element => element.type == type) is not { } shown)
                continue;
            isExplained = true;
            shown.group.SetActive(true);
            shown.iconCompleted.Picture = completedOptions[isRequirementMet ? 1 : 0];
            shown.text.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, shown.localizationEntry),
                GetRequirementValue(Array.Find(auctionOffer!.auction!.playableWhen, one => one.requirementSubType == type)));
        }
        fallbackMessageGroup.SetActive(!isExplained);
        return isMet;
    }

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
            Fill(currentPinId);
            // makes the entry buttons ignore taps for a moment, because they appear where the player has just tapped
            groupEnterButttons.GetAllInBranch<AccidentalTapGuard>().ForEach(static button => button.Restart());
        }
    }

    public void SetVisualState(bool shown) => thisVisual.SetActive(shown);

    public static ComponentPreAuctionUnlockRequirements Build(SceneObject parent)
    {
        var root = parent.AddColumn(spacing: Theme.SpacingXS, name: "requirements");
        return root.Add<ComponentPreAuctionUnlockRequirements>(view =>
        {
            view.thisVisual = root;
            view.completedOptions = [Icons.Get("lock"), Icons.Get("check_circle")];
            view.tagCompleteRequirementsFirst = root.AddText(new LocalizedText(TextTables.Map, "requirements_first"),
                Theme.Heading with { FontSize = 18, Align = TextAlign.Centre }).Object;
            view.groupRequirements = root.AddColumn(spacing: 6, padding: new Insets(Theme.SpacingS, Theme.SpacingXS), name: "list");
            view.groupRequirements.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);
            view.groupRequirementElements =
            [
                AddRow(RequirementsType.LEVEL, "pin_requirement_level"),
                AddRow(RequirementsType.COMPLETED_OTHER_PIN_GOALS, "pin_requirement_other_pin"),
                AddRow(RequirementsType.LEVEL_NETWORTH, "pin_requirement_networth"),
                AddRow(RequirementsType.ONE_NORMAL_COLLECTION_COMPLETED_BY_RARITY, "pin_requirement_collection"),
            ];
            view.fallbackMessageGroup = view.groupRequirements.AddText(new LocalizedText(TextTables.Map, "nothing_missing"), Theme.Label).Object;
            view.purchasePinButton = root.AddCostButton("", name: "purchase");

            GroupRequirementElements AddRow(RequirementsType type, string textKey)
            {
                var group = view.groupRequirements.AddRow(spacing: Theme.SpacingXS, name: type.ToString()).CentreChildrenVertically();
                var icon = group.AddIcon("lock", 24);
                var line = group.AddEmptyText(Theme.CardName with { FontSize = 16, Align = TextAlign.Left });
                line.Object.SetSize(grow: 1);
                return new(type, group, icon, textKey, line);
            }
        });
    }

    /// <summary>A row that shows one type of requirement.</summary>
    /// <param name="localizationEntry">The key of the row's text in the text table <see cref="TextTables.Common"/>.</param>
    public sealed record GroupRequirementElements(RequirementsType type, SceneObject group, Image iconCompleted, string localizationEntry, Text text);
}
