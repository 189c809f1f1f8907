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
    Button addMoreButton = null!, addButton = null!, reduceButton = null!, reduceMoreButton = null!;

    public static GlobalMarketAddOffersTool Build()
    {
        var canvas = Canvas.Create("staff tools", CanvasSortOrder.Popups).Object;
        canvas.KeepAcrossScenes();
        return canvas.Add<GlobalMarketAddOffersTool>(static tool => tool.BuildContent());
    }

    void BuildContent()
    {
        canvasGroup = Object.Add<CanvasGroup>();
        openButton = Object.AddIconButton(ButtonStyle.Navigation, "store", OpenPanel, name: "market offers").Object;
        openButton.PinAt(Anchor.Left, size: new(52), offset: new(Theme.SpacingS, 0));
        panel = Object.AddPanel("Market offers", BuildPanel, PanelWidth, close: Close);

        // the panel is closed at first, and opens with the form for an offer of the first item
        Close();
        ShowOfferForm();
        SetItem(index: 0);
    }

    void OpenPanel() => SetActivePanel(true);

    void BuildPanel(SceneObject body)
    {
        createPanel = body.AddColumn(BuildCreatePanel, name: "create offer");
        offersPanel = body.AddColumn(BuildOffersPanel, name: "new offers");
    }

    void BuildCreatePanel(SceneObject column)
    {
        itemsDropdown = column.AddDropdown(items.Select(static item => item.Data.id), onChanged: SetItem);
        column.AddRow(row =>
        {
            itemCard = row.AddItemCard();
            itemCard.Object.SetSize(ItemCardFactory.SmallCardSize.X, ItemCardFactory.SmallCardSize.Y);
            row.AddColumn(AddItemTexts, Theme.SpacingXS).SetSize(grow: 1);
        });
        column.AddRow(AddPriceButtons);
        column.AddRow(row =>
        {
            priceText = row.AddEmptyText(Theme.Number);
            sellerAmountText = row.AddEmptyText();
        });
        column.AddButton(ButtonStyle.Accent, "Create offer", CreateNewOffer);
    }

    /// <summary>Adds the item's name and price, the tax, and the time for which the offer is valid.</summary>
    void AddItemTexts(SceneObject column)
    {
        itemNameText = column.AddEmptyText(Theme.Heading);
        baseValueText = column.AddEmptyText();

        var taxFormat = StringTables.Get(TextTables.GlobalMarket, "tax_value_format");
        column.AddText(TextFormat.FillPlaceholders(taxFormat, HelperConvertAndFormat.FormatNumber(TaxFraction * 100)));

        const int SecondsPerHour = 3600;
        var validHours = (int)MathF.Ceiling(MarketSettings.offerConfig.hourNegotiation);
        var validityText = HelperConvertAndFormat.SecondsToTimeText(validHours * SecondsPerHour);
        column.AddText(validityText);
    }

    void AddPriceButtons(SceneObject row)
    {
        reduceMoreButton = AddPriceButton("− −", () => ReduceValue(isLargeStep: true));
        reduceButton = AddPriceButton("−", () => ReduceValue(isLargeStep: false));
        addButton = AddPriceButton("+", () => AddValue(isLargeStep: false));
        addMoreButton = AddPriceButton("+ +", () => AddValue(isLargeStep: true));

        Button AddPriceButton(string label, Action onClick)
        {
            var button = row.AddButton(ButtonStyle.Secondary, label, onClick);
            button.Object.SetSize(grow: 1);
            return button;
        }
    }

    void BuildOffersPanel(SceneObject column)
    {
        column.AddScrollView(list => offersList = list, height: 250);
        column.AddRow(row =>
        {
            row.AddButton(ButtonStyle.Secondary, "One more", ShowOfferForm).Object.SetSize(grow: 1);
            row.AddButton(ButtonStyle.Primary, "Add offers", () => AddOffers().Forget()).Object.SetSize(grow: 1);
        });
    }

    /// <summary>Shows the form for a new offer instead of the list of offers.</summary>
    void ShowOfferForm()
    {
        createPanel.SetActive(true);
        offersPanel.SetActive(false);
        UpdateOfferList();
    }

    void ShowOfferList()
    {
        createPanel.SetActive(false);
        offersPanel.SetActive(true);
        UpdateOfferList();
    }

    void UpdateOfferList()
    {
        foreach (var oldRow in offersList.Children.ToArray())
            oldRow.Destroy();

        foreach (var offer in newOffers)
            offersList.AddRow(row =>
            {
                row.AddText(offer.itemData!.GetItemName()).Object.SetSize(grow: 1);
                row.AddText(FormatPrice(offer.negotiationValue!.price), Theme.Number);
                row.AddIconButton(ButtonStyle.Close, "cross", () => CancelItem(offer), size: 40);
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
        baseValueText.Content = FormatText("base_value_format", itemData.Definition.price);
        priceText.Content = FormatPrice(negotiationValue);
        sellerAmountText.Content = FormatText("offer_final_value_format", SellerAmount);
        EnablePriceButtons();

        static string FormatText(string key, int price) => TextFormat.FillPlaceholders(StringTables.Get(TextTables.GlobalMarket, key), FormatPrice(price));
    }

    /// <summary>Enables only those buttons with which the price doesn't leave its allowed range.</summary>
    void EnablePriceButtons()
    {
        var canIncrease = SellerAmount < MaxSellerAmount;
        addButton.IsInteractable = canIncrease;
        addMoreButton.IsInteractable = canIncrease;

        var canReduce = SellerAmount > MinSellerAmount;
        reduceButton.IsInteractable = canReduce;
        reduceMoreButton.IsInteractable = canReduce;
    }
}
