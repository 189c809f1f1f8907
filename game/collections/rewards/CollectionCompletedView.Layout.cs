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
            view.groupTransition = root.AddWindowTransition(fadingWindow: window, growingPanel: banner);
        });
    }

    /// <summary>Builds the statue on the left side of the banner, and to the right of it the collection's name and net worth.</summary>
    void BuildBanner(SceneObject banner)
    {
        banner.Add<CachedUiLayer>();
        banner.Add<BoxGraphic>(static shape => shape.Style =
            Theme.CurtainNight with { CornerRadius = 30, BorderWidth = 4, BorderColour = Colour.FromHex("F4BE4A") });
        AddStatue(banner);
        AddTexts(banner);
    }

    /// <summary>Adds the picture of the statue, in front of a glow.</summary>
    void AddStatue(SceneObject banner)
    {
        banner.AddIcon("glow", 320).PinAt(Anchor.Left, size: new(320), offset: new(-10, 0));
        collectionImage = banner.AddEmptyPicture(230);
        collectionImage.PinAt(Anchor.Left, size: new(230), offset: new(36, 0));
    }

    /// <summary>Adds the texts, from top to bottom: a title, the collection's name, and its net worth.</summary>
    void AddTexts(SceneObject banner)
    {
        const float width = 560, distanceFromRight = 30;
        var title = banner.AddText(new LocalizedText(TextTables.Collection, "ready_collection"), Theme.CreateTextOnColour(26, Theme.OrangeEdge));
        title.PinAt(Anchor.TopRight, size: new(width, 40), offset: new(-distanceFromRight, -44));

        collectionName = banner.AddEmptyText(Theme.CreateTextOnColour(40, Theme.DarkBrown));
        collectionName.PinAt(Anchor.Right, size: new(width, 110), offset: new(-distanceFromRight, 0));

        collectionNetworthText = banner.AddEmptyText(Theme.CreateTextOnColour(28, Theme.GreenEdge));
        collectionNetworthText.PinAt(Anchor.BottomRight, size: new(width, 40), offset: new(-distanceFromRight, 40));
    }
}
