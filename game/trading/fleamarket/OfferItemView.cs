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

        // leaves space for the picture
        text.Rect.OffsetMin = new(62, 5);
        return root.Add<OfferItemView>(view =>
        {
            view.picture = picture;
            view.textValue = text;
        });
    }

    public void Fill(FleaMarketBagainOfferData entry)
    {
        switch (entry.bargainType)
        {
            case EnumType.ITEM:
                var price = GameData.Items.GetItemById(entry.bargainSubType)!.Data.price;
                picture.Picture = Icons.GetPortrait(entry.bargainSubType);
                textValue.Content = $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.SC)} {HelperConvertAndFormat.FormatNumber(price)}";
                break;
            case EnumType.MATERIAL:
                picture.Picture = Icons.GetPortrait($"material_{entry.bargainSubType}".ToLowerInvariant());
                textValue.Content = $"×{entry.amount}";
                break;
            default:
                throw new ArgumentException($"{entry.bargainType} is not valid!");
        }
    }
}
