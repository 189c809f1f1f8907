namespace Vantor.UI;

partial class CollectionCompletedView
{
    public static CollectionCompletedView Build(SceneObject layer)
    {
        var home = layer.Child("great collection").Filling();
        return home.Add<CollectionCompletedView>(view =>
        {
            var window = home.Child("window").Filling();
            window.Child("veil").Filling().Add<Shape>(static shape => shape.Style = Theme.Veil);
            var banner = window.Child("banner").Pinned(new(0.5f), new(900, 300));
            banner.Add<Layer>();
            banner.Add<Shape>(static shape => shape.Style = Theme.CurtainNight with { Radius = 30, Border = 4, BorderColour = Colour.FromHex("F4BE4A") });
            banner.Icon("glow", 320).Object.Pinned(new(0, 0.5f), new(320), new(-10, 0));
            view.collectionImage = banner.Picture(null, 230);
            view.collectionImage.Object.Pinned(new(0, 0.5f), new(230), new(36, 0));
            var title = banner.Text(new LocalizedText(Texts.Collection, "ready_collection"), Theme.OnColour(26, Theme.OrangeEdge));
            title.Object.Pinned(new(1, 1), new(560, 40), new(-30, -44));
            view.collectionName = banner.Text("", Theme.OnColour(40, Theme.Ink));
            view.collectionName.Object.Pinned(new(1, 0.5f), new(560, 110), new(-30, 0));
            view.collectionNetworthText = banner.Text("", Theme.OnColour(28, Theme.GreenEdge));
            view.collectionNetworthText.Object.Pinned(new(1, 0), new(560, 40), new(-30, 40));
            view.groupTransition = home.Appearing(window, banner);
        });
    }
}
