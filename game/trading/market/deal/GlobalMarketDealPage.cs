namespace Vantor.UI;

/// <summary>A page for one deal: shows its item on the left, with texts and buttons beside it.</summary>
public abstract class GlobalMarketDealPage : DeactivateCanvasView
{
    const float Width = 800, Card = 270, Tall = 330;

    public Text textPageTitle = null!, textNameItem = null!;
    public UIItemCard item = null!;

    protected static GlobalMarketData Market => DataContainers.Get<RuntimeGlobalMarketScriptable>().Data;

    protected static SettingsGlobalMarketData Rules => DataContainers.Get<SettingsGlobalMarketScriptable>().Data;

    /// <param name="fill">Builds the content below the item's name.</param>
    /// <param name="back">Runs when the player closes the page.</param>
    public static T Build<T>(SceneObject page, string name, Action<T, SceneObject> fill, Action<T> back) where T : GlobalMarketDealPage, new()
    {
        var home = page.Child(name).FillParent();
        var veil = home.Child("veil").FillParent();
        veil.Add<BoxGraphic>(static shape => shape.Style = Theme.LightVeil);
        return home.Add<T>(sheet =>
        {
            OutsideTapCloser.AddTo(veil, () => back(sheet));
            var panel = home.Panel("", body => body.Row(row =>
            {
                sheet.item = row.ItemPresentationCard(new(Card, Tall), new(Texts.Pawnshop, "worth"));
                row.Column(column =>
                {
                    sheet.textNameItem = column.Text("", Theme.Heading);
                    sheet.item.txtAppraisal = column.Text("", Theme.Label);
                    fill(sheet, column);
                }, Theme.SpacingS, name: "words").SetSize(grow: 1);
            }, Theme.SpacingL), Width, close: () => back(sheet));
            panel.Rect!.AnchoredPosition = new(0, -40);
            sheet.textPageTitle = panel.Find("title")!.Get<Text>()!;
            sheet.interactableCanvas = panel.Add<CanvasGroup>();
        });
    }

    /// <param name="title">Key of the title in the global market's texts.</param>
    protected void ShowItem(RuntimeItemData find, string title)
    {
        textPageTitle.Content = GetText(title);
        textNameItem.Content = find.GetItemName();
        item.Fill(find).Forget();
        item.txtAppraisal!.Object.SetActive(item.txtAppraisal.Content.Length > 0);
        SetInteractableCanvas(true);
    }

    protected static string GetText(string key, params object[] values) => TextFormat.Fill(StringTables.Get(Texts.GlobalMarket, key), values);

    /// <summary>Returns the text key for a type of deal, which replaces {0} in the format.</summary>
    protected static string GetTextKey(string format, TypeNegotiation type) =>
        string.Format(CultureInfo.InvariantCulture, format, $"{type}".ToLowerInvariant());

    protected static string FormatCoins(int amount) => HelperConvertAndFormat.FormatNumberWithIcon(amount, EnumIcons.SC);
}
