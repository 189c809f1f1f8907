namespace Vantor.UI;

/// <summary>A page for one deal: shows its item on the left, with texts and buttons beside it.</summary>
public abstract class MarketSheet : DeactivateCanvasView
{
    const float Width = 800, Card = 270, Tall = 330;

    public Text textPageTitle = null!, textNameItem = null!;
    public UIItemCard item = null!;

    protected static GlobalMarketData Market => Containers.Get<RuntimeGlobalMarketScriptable>().Data;

    protected static SettingsGlobalMarketData Rules => Containers.Get<SettingsGlobalMarketScriptable>().Data;

    /// <param name="fill">Builds the content below the item's name.</param>
    /// <param name="back">Runs when the player closes the page.</param>
    public static T Build<T>(SceneObject page, string name, Action<T, SceneObject> fill, Action<T> back) where T : MarketSheet, new()
    {
        var home = page.Child(name).Filling();
        var veil = home.Child("veil").Filling();
        veil.Add<Shape>(static shape => shape.Style = Theme.LightVeil);
        return home.Add<T>(sheet =>
        {
            Outside.Closes(veil, () => back(sheet));
            var panel = home.Panel("", body => body.Row(row =>
            {
                sheet.item = row.ItemShow(new(Card, Tall), new(Texts.Pawnshop, "worth"));
                row.Column(column =>
                {
                    sheet.textNameItem = column.Text("", Theme.Heading);
                    sheet.item.txtAppraisal = column.Text("", Theme.Label);
                    fill(sheet, column);
                }, Theme.Space, name: "words").Sized(grow: 1);
            }, Theme.Wide), Width, close: () => back(sheet));
            panel.Rect!.AnchoredPosition = new(0, -40);
            sheet.textPageTitle = panel.Find("title")!.Get<Text>()!;
            sheet.interactableCanvas = panel.Add<CanvasGroup>();
        });
    }

    /// <param name="title">Key of the title in the global market's texts.</param>
    protected void Show(RuntimeItemData find, string title)
    {
        textPageTitle.Content = Say(title);
        textNameItem.Content = find.GetItemName();
        item.Fill(find).Forget();
        item.txtAppraisal!.Object.SetActive(item.txtAppraisal.Content.Length > 0);
        SetInteractableCanvas(true);
    }

    protected static string Say(string key, params object[] values) => TextFormat.Fill(StringTables.Get(Texts.GlobalMarket, key), values);

    /// <summary>Returns the text key for a type of deal, which replaces {0} in the format.</summary>
    protected static string KeyOf(string format, TypeNegotiation type) => string.Format(CultureInfo.InvariantCulture, format, $"{type}".ToLowerInvariant());

    protected static string Coins(int amount) => HelperConvertAndFormat.FormatNumberWithIcon(amount, EnumIcons.SC);
}
