namespace Vantor.UI;

/// <summary>The base of all pages that show one deal: the item on the left, with texts and buttons beside it.</summary>
public abstract class GlobalMarketDealPage : DeactivateCanvasView
{
    const float Width = 800, Card = 270, Tall = 330;

    public Text textPageTitle = null!, textNameItem = null!;
    public UIItemCard item = null!;

    protected static GlobalMarketData Market => DataContainers.Get<RuntimeGlobalMarketScriptable>().Data;

    protected static SettingsGlobalMarketData Rules => DataContainers.Get<SettingsGlobalMarketScriptable>().Data;

    /// <param name="buildContent">Builds the content below the item's name.</param>
    /// <param name="onClose">Called when the player closes the page.</param>
    public static T Build<T>(SceneObject parent, string name, Action<T, SceneObject> buildContent, Action<T> onClose) where T : GlobalMarketDealPage, new()
    {
        var root = parent.Child(name).FillParent();
        var veil = root.Child("veil").FillParent();
        veil.Add<BoxGraphic>(static shape => shape.Style = Theme.LightVeil);
        return root.Add<T>(view =>
        {
            OutsideTapCloser.AddTo(veil, () => onClose(view));
            var panel = root.Panel("", body => body.Row(row =>
            {
                view.item = row.ItemPresentationCard(new(Card, Tall), new(Texts.Pawnshop, "worth"));
                row.Column(column =>
                {
                    view.textNameItem = column.Text("", Theme.Heading);
                    view.item.txtAppraisal = column.Text("", Theme.Label);
                    buildContent(view, column);
                }, Theme.SpacingS, name: "words").SetSize(grow: 1);
            }, Theme.SpacingL), Width, close: () => onClose(view));
            panel.Rect!.AnchoredPosition = new(0, -40);
            view.textPageTitle = panel.Find("title")!.Get<Text>()!;
            view.interactableCanvas = panel.Add<CanvasGroup>();
        });
    }

    /// <param name="titleKey">Key of the page's title in the global market's texts.</param>
    protected void ShowItem(RuntimeItemData itemData, string titleKey)
    {
        textPageTitle.Content = GetText(titleKey);
        textNameItem.Content = itemData.GetItemName();
        item.Fill(itemData).Forget();
        item.txtAppraisal!.Object.SetActive(item.txtAppraisal.Content.Length > 0);
        SetInteractableCanvas(true);
    }

    protected static string GetText(string key, params object[] values) => TextFormat.Fill(StringTables.Get(Texts.GlobalMarket, key), values);

    /// <summary>Returns a text key for a type of deal: puts the type's name into the format in place of {0}.</summary>
    protected static string GetTextKey(string format, TypeNegotiation type) =>
        string.Format(CultureInfo.InvariantCulture, format, $"{type}".ToLowerInvariant());

    protected static string FormatCoins(int amount) => HelperConvertAndFormat.FormatNumberWithIcon(amount, EnumIcons.SC);
}
