namespace Vantor.UI;

/// <summary>A card that shows a picture with a short text below it.</summary>
public class BestAttributesAuctionItemsCardView : Component
{
    public Image image = null!;
    public Text text = null!;

    public static BestAttributesAuctionItemsCardView Build(SceneObject parent)
    {
        var card = parent.AddCard(Theme.OrangeEdge, new(150, 150), name: "best");
        return card.Add<BestAttributesAuctionItemsCardView>(view =>
        {
            view.image = card.AddPicture(null, 96);
            view.image.Object.PinAt(new(0.5f, 1), new(96), new(0, -8));
            view.text = card.AddText("", Theme.CardName);
            view.text.Object.PinAt(new(0.5f, 0), new(134, 34), new(0, 8));
        });
    }
}
