namespace Vantor.FleaMarket;

/// <summary>One entry of an offer: its picture, and its amount or, for an item, its price.</summary>
public sealed class OfferItemView : Component
{
    public Image picture = null!;
    public Text textValue = null!;

    public static OfferItemView Build(SceneObject parent)
    {
        var home = parent.Child("offer").Filling();
        var picture = home.Picture(null, 52);
        picture.Object.Pinned(new(0, 0.5f), new(52), new(Theme.Gap, 0));
        var text = home.Text("", Theme.OnGlass with { Size = 22, MinSize = 10, Wraps = false });
        text.Object.Filling(5);
        text.Rect.OffsetMin = new(62, 5);
        return home.Add<OfferItemView>(view => (view.picture, view.textValue) = (picture, text));
    }

    public void Fill(FleaMarketBagainOfferData entry)
    {
        picture.Picture = entry.bargainType switch
        {
            EnumType.ITEM => Icons.Portrait(entry.bargainSubType),
            EnumType.MATERIAL => Icons.Portrait($"material_{entry.bargainSubType}".ToLowerInvariant()),
            _ => throw new ArgumentException($"{entry.bargainType} is not valid!"),
        };
        textValue.Content = entry.bargainType == EnumType.ITEM
            ? $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.SC)} {HelperConvertAndFormat.FormatNumber(Containers.Get<DatabaseItemsScriptable>().GetItemById(entry.bargainSubType)!.Data.price)}"
            : $"×{entry.amount}";
    }
}
