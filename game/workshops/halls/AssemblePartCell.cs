namespace Vantor.Assemble;

/// <summary>A cell for one kind of vehicle part. It shows how many parts of this kind the vehicle has, and a button that adds or buys one more.</summary>
public class AssemblePartCell : Component
{
    const string KEY_LOCALIZATION_HC_BUTTON = "assemble_add_button";
    const float PictureSize = 76;

    /// <summary>The size of the panel above the cell. The panel is higher by HintHeight if it says where to find the part.</summary>
    const float AddPanelWidth = 250, AddPanelHeight = 112, HintHeight = 48, AddPanelTextWidth = AddPanelWidth - 24;

    /// <summary>The height of the panel's buttons, and their distance from its lower edge.</summary>
    const float AddButtonHeight = 52, AddButtonBottom = 10;

    public static readonly Vector2 CellSize = new(108, 128);

    /// <summary>The colours of the number of parts: the usual one, for missing parts, and for a complete number.</summary>
    static readonly Colour[] txtColors = [Theme.DarkBrown, Theme.Red, Theme.GreenEdge];

    public static readonly PooledTemplate<AssemblePartCell> CellTemplate = new("part", Build);

    BuyParts? assemblePartsConfig;
    bool isTappable;
    Action<string>? callbackButton;
    Action<string, string>? callbackBuyPart;

    public Button itemCellButton = null!;
    public Image picture = null!;

    /// <summary>Shows and hides the panel above the cell, with which the player adds a part to the vehicle or buys one.</summary>
    public BaseTransition extraGroupTransition = null!;
    public SceneObject completedCheckIcon = null!, notification = null!;
    public Text txtCount = null!, txtPrice = null!;

    /// <summary>The texts in the panel above the cell: the name of the part, and how many the player owns.</summary>
    public Text txtMainInfo = null!, txtSecondaryInfo = null!;
    public AssembleInfoBalloon balloon = null!;
    public ButtonUI button = null!;
    public CostButtonUI hcButton = null!;
    public AdButton adButton = null!;

    public string ItemConfigId { get; private set; } = "";

    static AssemblePartCell Build(SceneObject? parent)
    {
        var root = new SceneObject("part", parent, rect: true).SetFixedSize(CellSize.X, CellSize.Y);

        // the cell has textures of its own, so that it can be moved without being painted again
        root.Add<CachedUiLayer>();
        return root.Add<AssemblePartCell>(cell =>
        {
            cell.itemCellButton = root.AddPictureButton(CellSize, cell.BuildCard);
            cell.itemCellButton.FillParent();
            cell.completedCheckIcon = root.AddIcon("check_circle", 32).Object.PinAt(Anchor.TopRight, size: new(32), offset: new(8, 8));
            cell.notification = root.AddExclamationBadge();
            cell.BuildAddPanel(root);
            cell.ShowAsComplete(false);
        });
    }

    void BuildCard(SceneObject parent)
    {
        var card = parent.AddCard(Theme.NeutralEdge, CellSize).FillParent();
        picture = card.AddEmptyPicture(PictureSize);
        picture.PinAt(Anchor.Top, size: new(PictureSize), offset: new(0, -8));
        txtCount = card.AddEmptyText(Theme.Number with { FontSize = 20, Align = TextAlign.Centre });
        txtCount.PinAt(Anchor.Bottom, size: new(CellSize.X - 8, 28), offset: new(0, 9));

        // ShowNote fills this text, and moves the number of parts above it
        txtPrice = card.AddEmptyText(Theme.Number with { FontSize = 14, Align = TextAlign.Centre });
        txtPrice.PinAt(Anchor.Bottom, size: new(CellSize.X - 8, 20), offset: new(0, 7));
    }

    /// <summary>Builds the panel above the cell, with which the player adds a part to the vehicle or buys one. It is hidden at first.</summary>
    void BuildAddPanel(SceneObject parent)
    {
        var panel = parent.AddChild("extra").PinAt(Anchor.Top,
            size: new(AddPanelWidth, AddPanelHeight), offset: new(0, AddPanelHeight + Theme.SpacingS));
        panel.Add<BoxGraphic>(static shape => shape.Style = Theme.Tooltip);

        // the name of the part, and below it how many the player owns
        txtMainInfo = panel.AddEmptyText(Theme.TextOnGlass with { FontSize = 18, MinFontSize = 12 });
        txtMainInfo.PinAt(Anchor.Top, size: new(AddPanelTextWidth, 22), offset: new(0, -6));
        txtSecondaryInfo = panel.AddEmptyText(Theme.TextOnGlass with { FontSize = 14 });
        txtSecondaryInfo.PinAt(Anchor.Top, size: new(AddPanelTextWidth, 18), offset: new(0, -27));

        BuildAddButtons(panel);
        BuildHint(panel);
        extraGroupTransition = panel.AddFadeTransition();
        extraGroupTransition.SetState(false);
    }

    /// <summary>Builds three buttons in the same place, of which one is visible: to add a part, to buy it for gems, or to get it for a watched ad.</summary>
    void BuildAddButtons(SceneObject panel)
    {
        const float width = AddPanelWidth - 32;
        button = panel.AddActionButton(ButtonStyle.Primary,
            new LocalizedText(TextTables.VehicleAssembly, "build_in"), width: width, height: AddButtonHeight, name: "build in");
        button.SetAction(OnButtonClicked);
        hcButton = panel.AddCostButton("", width: width, name: "buy part");
        adButton = panel.AddAdButton("", AdLocationIds.MissingAssemblyPart, width);

        PlaceButton(button);
        PlaceButton(hcButton);
        PlaceButton(adButton);

        static void PlaceButton(Component control) =>
            control.PinAt(Anchor.Bottom, size: new(width, AddButtonHeight), offset: new(0, AddButtonBottom));
    }

    /// <summary>Builds the text that says where the player can find parts of this kind.</summary>
    void BuildHint(SceneObject panel)
    {
        const float aboveButtons = AddButtonBottom + AddButtonHeight + 4;
        var hint = panel.AddEmptyText(Theme.TextOnGlass with { FontSize = 13, Weight = FontWeight.Medium, Align = TextAlign.Centre, Wraps = true });
        hint.PinAt(Anchor.Bottom, size: new(AddPanelTextWidth, HintHeight - 8), offset: new(0, aboveButtons));
        balloon = AddHintContent(hint);
    }

    /// <summary>Adds the component that fills the hint. Without this text key, it would say where to find vehicle frames.</summary>
    static AssembleInfoBalloon AddHintContent(Text hint) => hint.Object.Add<AssembleInfoBalloon>(content =>
    {
        content.addFrameDesc = "part_where_to_find_desc";
        content.descTxt = hint;
    });

    /// <summary>Sets the kind of part that the cell shows.</summary>
    /// <param name="enableItemCellButton">True if the player can tap the cell.</param>
    /// <param name="onSelect">Called when the player taps the cell.</param>
    public void SetItem(ItemData item, bool enableItemCellButton, Action? onSelect = null)
    {
        ItemConfigId = item.id;
        picture.Picture = Icons.GetModelPicture(item.id);

        isTappable = enableItemCellButton;
        itemCellButton.Enabled = isTappable;
        if (onSelect is not null)
            itemCellButton.Clicked.Add(onSelect);
    }

    /// <summary>Sets how the player can get a part that is missing in the storage: at which price, and where to find it.</summary>
    /// <param name="purchaseSettings">Null if the hall sells no parts.</param>
    public void SetPartSources(BuyParts? purchaseSettings, FrameType vehicleType)
    {
        SetPartsConfig(purchaseSettings);
        balloon.FillInfo(vehicleType);
    }

    public void SetPartsConfig(BuyParts? partsConfig) => assemblePartsConfig = partsConfig;

    public void FillCount(string text) => txtCount.Content = text;

    /// <summary>Shows the price of one vehicle part below the number of parts.</summary>
    public void ShowPrice(int price) => ShowNote($"{HelperConvertAndFormat.GetTextIcon(CurrencyType.SC)} {HelperConvertAndFormat.FormatNumber(price)}");

    /// <summary>Shows a text below the number of vehicle parts.</summary>
    public void ShowNote(string text)
    {
        txtPrice.Content = text;
        txtCount.Object.Rect!.AnchoredPosition = new(0, 23);
        picture.Object.LocalScale = new(0.84f);
    }

    /// <summary>Shows the number of parts in green if it is complete, and otherwise in red.</summary>
    public void ChangeColor(bool completed)
    {
        var (missingColour, completeColour) = (txtColors[1], txtColors[2]);
        txtCount.Style = txtCount.Style with { Colour = completed ? completeColour : missingColour };
    }

    /// <summary>Fills the panel with which the player adds or buys a part.</summary>
    /// <param name="onAdd">Adds a part that the player owns. Receives the id of the part.</param>
    /// <param name="onBuy">Buys a part. Receives its id, and the location of the ad that the player has watched for it; empty if it costs gems.</param>
    public void FillAddPanel(string partName, string ownedText, Action<string> onAdd, Action<string, string> onBuy) =>
        FillExtraInfo(partName, ownedText, onAdd, onBuy);

    public void FillExtraInfo(string mainText, string secondaryText, Action<string> callbackButton, Action<string, string> callbackBuyPart)
    {
        txtMainInfo.Content = mainText;
        txtSecondaryInfo.Content = secondaryText;
        this.callbackButton = callbackButton;
        this.callbackBuyPart = callbackBuyPart;
        FillBuyButtons();
    }

    /// <summary>Fills the buttons that buy a part for gems or a watched ad. Does nothing if the hall sells no parts.</summary>
    void FillBuyButtons()
    {
        if (assemblePartsConfig is not { isActive: true } purchaseSettings)
            return;

        var buyText = StringTables.Get(TextTables.VehicleAssembly, KEY_LOCALIZATION_HC_BUTTON);
        hcButton.FillCheckCostButton(BuyPart, buyText, Currencies.CreateCost(CurrencyType.HC, purchaseSettings.hcPrice));
        adButton.FillAdButton(_ => BuyPart(), text: buyText);
    }

    /// <summary>Shows the button that adds a part to the vehicle, if the player owns one. Otherwise shows how to get one.</summary>
    public void ShowAddOrBuyButton(bool ownsPart) => SetButtonAsInteractable(ownsPart);

    public void SetButtonAsInteractable(bool ownsPart)
    {
        button.Object.SetActive(ownsPart);
        ShowWaysToGetPart(isShown: !ownsPart);
    }

    /// <summary>Shows or hides the text that says where to find the part and, if parts are for sale, the button that buys one.</summary>
    void ShowWaysToGetPart(bool isShown)
    {
        balloon.Object.SetActive(isShown);
        SetAddPanelHeight(isShown ? AddPanelHeight + HintHeight : AddPanelHeight);

        var canBuyForGems = assemblePartsConfig is { isActive: true, isAd: false };
        var canBuyForAd = assemblePartsConfig is { isActive: true, isAd: true } && adButton.IsAdActive();
        hcButton.Object.SetActive(isShown && canBuyForGems);
        adButton.Object.SetActive(isShown && canBuyForAd);
    }

    void SetAddPanelHeight(float height)
    {
        var panel = extraGroupTransition.Object.Rect!;
        panel.SizeDelta = new(AddPanelWidth, height);
        panel.AnchoredPosition = new(0, height + Theme.SpacingS);
    }

    public void OnButtonClicked() => callbackButton?.Invoke(ItemConfigId);

    void BuyPart() => OnItemBought();

    public void OnItemBought()
    {
        var isPaidWithAd = assemblePartsConfig is { isAd: true };
        callbackBuyPart?.Invoke(ItemConfigId, isPaidWithAd ? adButton.GetAdLocation() : "");
    }

    /// <summary>The middle of the upper edge of the panel above the cell, on the screen.</summary>
    public Vector2 AddPanelTop
    {
        get
        {
            var bounds = extraGroupTransition.Rect.WorldBounds;
            return new(bounds.Centre.X, bounds.Max.Y);
        }
    }

    /// <summary>Opens or closes the panel above the cell, with which the player adds or buys a part.</summary>
    public void ShowAddPanel(bool isShown) => ShowExtraGroup(isShown);

    public void ShowExtraGroup(bool doEnable) => extraGroupTransition.DoTween(doEnable);

    /// <summary>Shows the number of parts in green and with a check mark if it is complete, and otherwise in red.</summary>
    public void SetIsComplete(bool isComplete)
    {
        ChangeColor(isComplete);
        ShowAsComplete(isComplete);
    }

    /// <summary>Marks the cell with a check if the vehicle has all parts of this kind. The player can then no longer tap it.</summary>
    public void ShowAsComplete(bool doEnable)
    {
        completedCheckIcon.SetActive(doEnable);
        itemCellButton.Enabled = isTappable && !doEnable;
        if (doEnable)
            notification.SetActive(false);
    }

    public void SetNotification(bool enable) => notification.SetActive(enable && !completedCheckIcon.IsActiveSelf);
}
