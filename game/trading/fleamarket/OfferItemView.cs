namespace Vantor.FleaMarket;

/// <summary>Shows one entry of an offer: its picture, and the price of an item or the amount of a material.</summary>
public sealed class OfferItemView : Component
{
    public Image picture = null!;
    public Text textValue = null!;

    public static OfferItemView Build(SceneObject parent)
    {
        const float pictureSize = 52, textMargin = 5, textDistanceFromLeft = 62;
        var root = parent.AddChild("offer").FillParent();
        var picture = root.AddEmptyPicture(pictureSize);
        picture.PinAt(Anchor.Left, size: new(pictureSize), offset: new(Theme.SpacingXS, 0));

        // the text begins to the right of the picture
        var text = root.AddEmptyText(Theme.TextOnGlass with { FontSize = 22, MinFontSize = 10, Wraps = false });
        text.FillParent(textMargin);
        text.Rect.OffsetMin = new(textDistanceFromLeft, textMargin);
        return root.Add<OfferItemView>(view =>
        {
            view.picture = picture;
            view.textValue = text;
        });
    }

    /// <summary>Shows an item with its price, or a material with its amount.</summary>
    public void Fill(FleaMarketBagainOfferData entry)
    {
        switch (entry.bargainType)
        {
            case EnumType.ITEM:
                ShowItem(itemId: entry.bargainSubType);
                break;
            case EnumType.MATERIAL:
                ShowMaterial(materialName: entry.bargainSubType, entry.amount);
                break;
            default:
                throw new ArgumentException($"{entry.bargainType} is not valid!");
        }
    }

    void ShowItem(string itemId)
    {
        var price = GameData.Items.GetItemById(itemId)!.Data.price;
        picture.Picture = Icons.GetModelPicture(itemId);
        textValue.Content = $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.SC)} {HelperConvertAndFormat.FormatNumber(price)}";
    }

    void ShowMaterial(string materialName, int amount)
    {
        picture.Picture = Icons.GetModelPicture($"material_{materialName}".ToLowerInvariant());
        textValue.Content = $"×{amount}";
    }
}
