namespace Vantor.Tools;

/// <summary>Adds the staff tools to the city for users who have the staff key.</summary>
public sealed class DeveloperToolsFeature : IFeature
{
    public void AddTo(World world)
    {
        world.Scenes.Register("staff", static _ => GlobalMarketAddOffersTool.Build().SetActivePanel(true));
        if (QATools.QAToolsRequests.IsStaff)
            EventManager.Instance.AddListenerOnce<OnEndLoadGameSystems>(static _ => GlobalMarketAddOffersTool.Build());
    }
}

public partial class GlobalMarketAddOffersTool : IDraggable
{
    const float PanelWidth = 560;

    SceneObject panel = null!, createPanel = null!, offersPanel = null!, offersList = null!, openButton = null!;
    CanvasGroup canvasGroup = null!;
    Dropdown itemsDropdown = null!;
    UIItemCard itemCard = null!;
    Text itemNameText = null!, baseValueText = null!, priceText = null!, sellerAmountText = null!;
    Button addLotButton = null!, addButton = null!, reduceButton = null!, reduceLotButton = null!;

    public static GlobalMarketAddOffersTool Build()
    {
        var canvas = Canvas.Create("staff tools", CanvasSortOrder.Popups).Object;
        canvas.KeepAcrossScenes();
        return canvas.Add<GlobalMarketAddOffersTool>(static tool => tool.BuildContent());
    }

    void BuildContent()
    {
        canvasGroup = Object.Add<CanvasGroup>();
        openButton = Object.AddIconButton(ButtonStyle.Navigation, "store", () => SetActivePanel(true), name: "market offers").Object
            .PinAt(Anchor.Left, size: new(52), offset: new(Theme.SpacingS, 0));
        panel = Object.AddPanel("Market offers", body =>
        {
            createPanel = body.AddColumn(BuildCreatePanel, name: "create offer");
            offersPanel = body.AddColumn(BuildOffersPanel, name: "new offers");
        }, PanelWidth, close: Close);
        Close();
        ShowOfferList(false);
        SetItem(0);
    }

    void BuildCreatePanel(SceneObject column)
    {
        itemsDropdown = column.AddDropdown(items.Select(static item => item.Data.id), onChanged: SetItem);
        column.AddRow(row =>
        {
            itemCard = row.AddItemCard();
            itemCard.Object.SetSize(ItemCardFactory.SmallCardSize.X, ItemCardFactory.SmallCardSize.Y);
            row.AddColumn(texts =>
            {
                itemNameText = texts.AddEmptyText(Theme.Heading);
                baseValueText = texts.AddEmptyText();
                texts.AddText(TextFormat.FillPlaceholders(StringTables.Get(TextTables.GlobalMarket, "tax_value_format"),
                    HelperConvertAndFormat.FormatNumber(TaxFraction * 100)));
                texts.AddText(HelperConvertAndFormat.SecondsToTimeText((int)MathF.Ceiling(MarketSettings.offerConfig.hourNegotiation) * 3600));
            }, Theme.SpacingXS).SetSize(grow: 1);
        });
        column.AddRow(row =>
        {
            reduceLotButton = AddStepButton("− −", () => ReduceValue(lot: true));
            reduceButton = AddStepButton("−", () => ReduceValue(lot: false));
            addButton = AddStepButton("+", () => AddValue(lot: false));
            addLotButton = AddStepButton("+ +", () => AddValue(lot: true));

            Button AddStepButton(string label, Action onClick)
            {
                var button = row.AddButton(ButtonStyle.Secondary, label, onClick);
                button.Object.SetSize(grow: 1);
                return button;
            }
        });
        column.AddRow(row =>
        {
            priceText = row.AddEmptyText(Theme.Number);
            sellerAmountText = row.AddEmptyText();
        });
        column.AddButton(ButtonStyle.Accent, "Create offer", CreateNewOffer);
    }

    void BuildOffersPanel(SceneObject column)
    {
        column.AddScrollView(list => offersList = list, height: 250);
        column.AddRow(row =>
        {
            row.AddButton(ButtonStyle.Secondary, "One more", () => ShowOfferList(false)).Object.SetSize(grow: 1);
            row.AddButton(ButtonStyle.Primary, "Add offers", () => AddOffers().Forget()).Object.SetSize(grow: 1);
        });
    }

    /// <summary>Shows the list of offers, or the form for a new one.</summary>
    void ShowOfferList(bool areShown)
    {
        createPanel.SetActive(!areShown);
        offersPanel.SetActive(areShown);
        foreach (var old in offersList.Children.ToArray())
            old.Destroy();
        foreach (var offer in newOffers)
            offersList.AddRow(row =>
            {
                row.AddText(offer.itemData!.GetItemName()).Object.SetSize(grow: 1);
                row.AddText(FormatPrice(offer.negotiationValue!.price), Theme.Number);
                row.AddIconButton(ButtonStyle.Close, "cross", () => CancelItem(offer), 40);
            });
    }

    /// <summary>Returns true only for the button that opens this staff tool, because nothing else of the tool can be dragged.</summary>
    bool IDraggable.OnDragBegin(Pointer pointer) => pointer.PressedObject == openButton;

    void IDraggable.OnDrag(Pointer pointer) => openButton.Position = new(pointer.Position, 0);

    void IDraggable.OnDragEnd(Pointer pointer) { }

    static string FormatPrice(int value) => HelperConvertAndFormat.FormatNumberWithIcon(value, EnumIcons.SC);

    void UpdateUi()
    {
        itemNameText.Content = itemData.GetItemName();
        baseValueText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.GlobalMarket, "base_value_format"),
            FormatPrice(itemData.Definition.price));
        priceText.Content = FormatPrice(negotiationValue);
        sellerAmountText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.GlobalMarket, "offer_final_value_format"),
            FormatPrice(SellerAmount));
        addButton.IsInteractable = addLotButton.IsInteractable = SellerAmount < maxWithTaxValue;
        reduceButton.IsInteractable = reduceLotButton.IsInteractable = SellerAmount > minWithTaxValue;
    }
}
