namespace Vantor.UI;

/// <summary>The base of all pages that show one deal: the item on the left, with texts and buttons beside it.</summary>
public abstract class GlobalMarketDealPage : DeactivateCanvasView
{
    const float PageWidth = 800, ItemCardWidth = 270, ItemCardHeight = 330;

    public Text textPageTitle = null!, textNameItem = null!;
    public UIItemCard item = null!;

    protected static GlobalMarketData Market => GameData.GlobalMarket;

    protected static SettingsGlobalMarketData MarketSettings => GameData.Get<SettingsGlobalMarketScriptable>().Data;

    /// <summary>Builds the content below the item's name.</summary>
    protected abstract void BuildContent(SceneObject column);

    /// <summary>Called when the player closes the page. Returns to the page that was open before.</summary>
    protected abstract void OnClickReturnButton();

    /// <summary>Builds a page with a panel. A tap beside the panel or on its cross returns to the previous page.</summary>
    protected static T Build<T>(SceneObject parent, string name) where T : GlobalMarketDealPage, new()
    {
        var root = parent.AddChild(name).FillParent();
        var tapArea = root.AddChild("outside").FillParent();
        tapArea.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        return root.Add<T>(view =>
        {
            OutsideTapCloser.AddTo(tapArea, view.OnClickReturnButton);

            // the title is set when the page shows a deal
            var panel = root.AddPanel(title: "", view.BuildBody, PageWidth, close: view.OnClickReturnButton);
            view.textPageTitle = panel.Find("title")!.Get<Text>()!;
            view.interactableCanvas = panel.Add<CanvasGroup>();

            // moves the panel a little below the middle of the screen
            panel.Rect!.AnchoredPosition = new(0, -40);
        });
    }

    /// <summary>Builds the item's card, and in a column beside it the item's name and the content of the page.</summary>
    void BuildBody(SceneObject body)
    {
        var row = body.AddRow(spacing: Theme.SpacingL);
        var itemCard = row.AddItemPresentationCard(size: new(ItemCardWidth, ItemCardHeight), valueLabel: new(TextTables.Pawnshop, "worth"));
        item = itemCard;

        var column = row.AddColumn(spacing: Theme.SpacingS, name: "words").SetSize(grow: 1);
        textNameItem = column.AddEmptyText(Theme.Heading);

        // the card shows the appraisal status in this text below the name
        itemCard.txtAppraisalStatus = column.AddEmptyText(Theme.Label);
        BuildContent(column);
    }

    /// <summary>Shows the deal's item and the page's title, and lets the player use the page.</summary>
    /// <param name="titleKey">Key of the page's title in the global market's texts.</param>
    protected void ShowItem(RuntimeItemData itemData, string titleKey)
    {
        textPageTitle.Content = GetMarketText(titleKey);
        textNameItem.Content = itemData.GetItemName();
        item.Fill(itemData).Forget();
        item.txtAppraisalStatus!.Object.SetActive(item.txtAppraisalStatus.Content.Length > 0);
        SetInteractableCanvas(true);
    }

    protected static string GetMarketText(string key, params object[] values) =>
        TextFormat.FillPlaceholders(StringTables.Get(TextTables.GlobalMarket, key), values);

    /// <summary>Returns the text that says for how long a new deal of this type stays on the market.</summary>
    protected static string GetTimeOnMarketText(TypeNegotiation dealType)
    {
        const int secondsPerHour = 3600;
        var hours = MarketSettings.GetTimeDuration(dealType);
        var seconds = (int)MathF.Ceiling(hours * secondsPerHour);
        return GetMarketText("stands_for", HelperConvertAndFormat.SecondsToTimeText(seconds));
    }

    /// <summary>Returns the format with {0} replaced by the name of the deal's type, in lower case.</summary>
    protected static string InsertDealType(string format, TypeNegotiation type) =>
        string.Format(CultureInfo.InvariantCulture, format, $"{type}".ToLowerInvariant());

    protected static string FormatCoins(int amount) => HelperConvertAndFormat.FormatNumberWithIcon(amount, EnumIcons.SC);
}
