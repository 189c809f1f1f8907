namespace Vantor.FleaMarket;

/// <summary>Shows one entry of an offer: its picture, and the price of an item or the amount of a material.</summary>
public sealed class OfferItemView : Component
{
    public Image picture = null!;
    public Text textValue = null!;

    public static OfferItemView Build(SceneObject parent)
    {
        var root = parent.AddChild("offer").FillParent();
        var picture = root.AddEmptyPicture(52);
        picture.PinAt(Anchor.Left, size: new(52), offset: new(Theme.SpacingXS, 0));
        var text = root.AddEmptyText(Theme.TextOnGlass with { FontSize = 22, MinFontSize = 10, Wraps = false });
        text.FillParent(5);
        text.Rect.OffsetMin = new(62, 5);
        return root.Add<OfferItemView>(view => (view.picture, view.textValue) = (picture, text));
    }

    public void Fill(FleaMarketBagainOfferData entry)
    {
        picture.Picture = entry.bargainType switch
        {
            EnumType.ITEM => Icons.GetPortrait(entry.bargainSubType),
            EnumType.MATERIAL => Icons.GetPortrait($"material_{entry.bargainSubType}".ToLowerInvariant()),
            _ => throw new ArgumentException($"{entry.bargainType} is not valid!"),
        };
        textValue.Content = entry.bargainType == EnumType.ITEM
            ? $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.SC)} {HelperConvertAndFormat.FormatNumber(GameData.Items.GetItemById(entry.bargainSubType)!.Data.price)}"
            : $"×{entry.amount}";
    }
}
