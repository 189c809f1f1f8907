namespace Vantor.Assemble;

/// <summary>A cell for one kind of vehicle part. It shows how many parts of this kind the vehicle has, and a button that adds or buys one more.</summary>
public class AssemblePartCell : Component
{
    const string KEY_LOCALIZATION_HC_BUTTON = "assemble_add_button";
    const float PictureSize = 76, ExtraPanelWidth = 250, ExtraPanelHeight = 136, HintHeight = 52;

    public static readonly Vector2 CellSize = new(108, 128);

    static readonly Colour[] txtColors = [Theme.DarkBrown, Theme.Red, Theme.GreenEdge];

    public static readonly PooledTemplate<AssemblePartCell> CellTemplate = new("part", Build);

    BuyParts? assemblePartsConfig;
    bool isFocusable;
    Action<string>? callbackButton;
    Action<string, string>? callbackBuyPart;

    public Button itemCellButton = null!;
    public Image picture = null!;
    public BaseTransition extraGroupTransition = null!;
    public SceneObject completedCheckIcon = null!, notification = null!;
    public Text txtCount = null!, txtPrice = null!, txtMainInfo = null!, txtSecondaryInfo = null!;
    public AssembleInfoBalloon balloon = null!;
    public ButtonUI button = null!;
    public CostButtonUI hcButton = null!;
    public AdButton adButton = null!;

    public string ItemConfigId { get; private set; } = "";

    static AssemblePartCell Build(SceneObject? parent)
    {
        var root = new SceneObject("part", parent, rect: true).SetSize(CellSize.X, CellSize.Y);
        root.Rect!.SizeDelta = CellSize;
        root.Add<CachedUiLayer>();
        return root.Add<AssemblePartCell>(cell =>
        {
            cell.itemCellButton = root.AddPictureButton(CellSize, face =>
            {
                var card = face.AddCard(Theme.NeutralEdge, CellSize).FillParent();
                cell.picture = card.AddEmptyPicture(PictureSize);
                cell.picture.PinAt(Anchor.Top, size: new(PictureSize), offset: new(0, -8));
                cell.txtCount = card.AddEmptyText(Theme.Number with { FontSize = 20, Align = TextAlign.Centre });
                cell.txtCount.PinAt(Anchor.Bottom, size: new(CellSize.X - 8, 28), offset: new(0, 9));
                cell.txtPrice = card.AddEmptyText(Theme.Number with { FontSize = 14, Align = TextAlign.Centre });
                cell.txtPrice.PinAt(Anchor.Bottom, size: new(CellSize.X - 8, 20), offset: new(0, 7));
            });
            cell.itemCellButton.FillParent();
            cell.completedCheckIcon = root.AddIcon("check_circle", 32).Object.PinAt(Anchor.TopRight, size: new(32), offset: new(8, 8));
            cell.notification = root.AddExclamationBadge();
            var extra = root.AddChild("extra").PinAt(Anchor.Top, new(ExtraPanelWidth, ExtraPanelHeight), new(0, ExtraPanelHeight + Theme.SpacingS));
            extra.Add<BoxGraphic>(static shape => shape.Style = Theme.Tooltip);
            cell.txtMainInfo = extra.AddEmptyText(Theme.TextOnGlass with { FontSize = 18, MinFontSize = 12 });
            cell.txtMainInfo.PinAt(Anchor.Top, size: new(ExtraPanelWidth - 24, 26), offset: new(0, -8));
            cell.txtSecondaryInfo = extra.AddEmptyText(Theme.TextOnGlass with { FontSize = 14 });
            cell.txtSecondaryInfo.PinAt(Anchor.Top, size: new(ExtraPanelWidth - 24, 20), offset: new(0, -34));
            cell.button = extra.AddActionButton(ButtonStyle.Primary,
                new LocalizedText(TextTables.VehicleAssembly, "build_in"), width: ExtraPanelWidth - 32, height: 56, name: "build in");
            cell.button.SetAction(cell.OnButtonClicked);
            cell.hcButton = extra.AddCostButton("", width: ExtraPanelWidth - 32, name: "buy part");
            cell.adButton = extra.AddAdButton("", AdLocationIds.MissingAssemblyPart, ExtraPanelWidth - 32);
            foreach (var control in (Component[])[cell.button, cell.hcButton, cell.adButton])
                control.PinAt(Anchor.Bottom, size: new(ExtraPanelWidth - 32, 56), offset: new(0, 14));
            var hint = extra.AddEmptyText(Theme.TextOnGlass with { FontSize = 13, Weight = FontWeight.Medium, Align = TextAlign.Centre, Wraps = true });
            hint.PinAt(Anchor.Bottom, size: new(ExtraPanelWidth - 24, HintHeight - 8), offset: new(0, 76));
            cell.balloon = hint.Object.Add<AssembleInfoBalloon>(view =>
            {
                view.addFrameDesc = "part_where_to_find_desc";
                view.descTxt = hint;
            });
            cell.extraGroupTransition = extra.AddFadeTransition();
            cell.extraGroupTransition.SetState(false);
            cell.ShowAsComplete(false);
        });
    }

    public void SetItem(ItemData item, bool enableItemCellButton, Action? onSelect = null)
    {
        ItemConfigId = item.id;
        picture.Picture = Icons.GetPortrait(item.id);
        itemCellButton.Enabled = isFocusable = enableItemCellButton;
        if (onSelect is not null)
            itemCellButton.Clicked.Add(onSelect);
        txtCount.Tint = Colour.White;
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

    public void ChangeColor(bool completed) => txtCount.Style = txtCount.Style with { Colour = txtColors[completed ? 2 : 1] };

    public void FillExtraInfo(string mainText, string secondaryText, Action<string> callbackButton, Action<string, string> callbackBuyPart)
    {
        txtMainInfo.Content = mainText;
        txtSecondaryInfo.Content = secondaryText;
        this.callbackButton = callbackButton;
        this.callbackBuyPart = callbackBuyPart;
        if (assemblePartsConfig is not { isActive: true } rule)
            return;

        hcButton.FillCheckCostButton(OnItemBought,
            StringTables.Get(TextTables.VehicleAssembly, KEY_LOCALIZATION_HC_BUTTON), Currencies.CreateCost(CurrencyType.HC, rule.hcPrice));
        adButton.FillAdButton(_ => OnItemBought(), text: StringTables.Get(TextTables.VehicleAssembly, KEY_LOCALIZATION_HC_BUTTON));
    }

    /// <summary>
    /// If the player owns this vehicle part, shows the button that adds it to the vehicle. Otherwise shows where to find it and, if parts are for sale, a
    /// button that buys it.
    /// </summary>
    /// <param name="isInteractable">True if the player owns this part.</param>
    public void SetButtonAsInteractable(bool isInteractable)
    {
        button.Object.SetActive(isInteractable);
        balloon.Object.SetActive(!isInteractable);
        var height = ExtraPanelHeight + (isInteractable ? 0 : HintHeight);
        var extra = extraGroupTransition.Object.Rect!;
        extra.SizeDelta = new(ExtraPanelWidth, height);
        extra.AnchoredPosition = new(0, height + Theme.SpacingS);
        hcButton.Object.SetActive(!isInteractable && assemblePartsConfig is { isActive: true, isAd: false });
        adButton.Object.SetActive(!isInteractable && assemblePartsConfig is { isActive: true, isAd: true } && adButton.IsAdActive());
    }

    public void OnButtonClicked() => callbackButton?.Invoke(ItemConfigId);

    public void OnItemBought() => callbackBuyPart?.Invoke(ItemConfigId, assemblePartsConfig is { isAd: true } ? adButton.GetAdLocation() : "");

    public void ShowExtraGroup(bool doEnable) => extraGroupTransition.DoTween(doEnable);

    public void ShowAsComplete(bool doEnable)
    {
        completedCheckIcon.SetActive(doEnable);
        itemCellButton.Enabled = isFocusable && !doEnable;
        if (doEnable)
            notification.SetActive(false);
    }

    public void SetNotification(bool enable) => notification.SetActive(enable && !completedCheckIcon.IsActiveSelf);
}
