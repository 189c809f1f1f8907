namespace Vantor.UI;

/// <summary>A card that shows a picture with a short text below it.</summary>
public class BestAttributesAuctionItemsCardView : Component
{
    public Image image = null!;
    public Text text = null!;

    /// <summary>Builds the card without a picture and without a text. Both are set later.</summary>
    public static BestAttributesAuctionItemsCardView Build(SceneObject parent)
    {
        var card = parent.AddCard(Theme.OrangeEdge, size: new(150, 150), name: "best");
        return card.Add<BestAttributesAuctionItemsCardView>(view =>
        {
            view.image = card.AddEmptyPicture(96);
            view.image.PinAt(Anchor.Top, size: new(96), offset: new(0, -8));
            view.text = card.AddEmptyText(Theme.CardName);
            view.text.PinAt(Anchor.Bottom, size: new(134, 34), offset: new(0, 8));
        });
    }
}
