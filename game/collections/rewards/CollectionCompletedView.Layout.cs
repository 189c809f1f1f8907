namespace Vantor.UI;

partial class CollectionCompletedView
{
    public static CollectionCompletedView Build(SceneObject parent)
    {
        var root = parent.AddChild("great collection").FillParent();
        return root.Add<CollectionCompletedView>(view =>
        {
            var window = root.AddChild("window").FillParent();
            window.AddChild("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
            var banner = window.AddChild("banner").PinAt(Anchor.Centre, size: new(900, 300));
            view.BuildBanner(banner);
            view.groupTransition = root.AddWindowTransition(window, banner);
        });
    }

    /// <summary>Builds the statue on the left side of the banner, and to the right of it the collection's name and net worth.</summary>
    void BuildBanner(SceneObject banner)
    {
        banner.Add<CachedUiLayer>();
        banner.Add<BoxGraphic>(static shape => shape.Style =
            Theme.CurtainNight with { CornerRadius = 30, BorderWidth = 4, BorderColour = Colour.FromHex("F4BE4A") });

        // the picture of the statue, in front of a glow
        banner.AddIcon("glow", 320).PinAt(Anchor.Left, size: new(320), offset: new(-10, 0));
        collectionImage = banner.AddEmptyPicture(230);
        collectionImage.PinAt(Anchor.Left, size: new(230), offset: new(36, 0));

        var title = banner.AddText(new LocalizedText(TextTables.Collection, "ready_collection"), Theme.CreateTextOnColour(26, Theme.OrangeEdge));
        title.PinAt(Anchor.TopRight, size: new(560, 40), offset: new(-30, -44));
        collectionName = banner.AddEmptyText(Theme.CreateTextOnColour(40, Theme.DarkBrown));
        collectionName.PinAt(Anchor.Right, size: new(560, 110), offset: new(-30, 0));
        collectionNetworthText = banner.AddEmptyText(Theme.CreateTextOnColour(28, Theme.GreenEdge));
        collectionNetworthText.PinAt(Anchor.BottomRight, size: new(560, 40), offset: new(-30, 40));
    }
}
