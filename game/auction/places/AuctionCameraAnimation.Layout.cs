namespace Vantor;

partial class AuctionCameraAnimation
{
    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("camera_animation").FillParent();
        root.Add<AuctionCameraAnimation>(view =>
        {
            var layer = root.AddChild("layer").FillParent();
            layer.Add<TallWindowLayer>();
            view.skipButton = AddSkipButton(layer, view.Skip);
            var transition = root.AddFadeTransition();
            root.Add<UIPage>(page => page.transitions = [transition]);
        });
        return root.Get<UIPage>()!;
    }

    static SceneObject AddSkipButton(SceneObject root, Action onSkip)
    {
        const float width = 180, height = 54;
        var button = root.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Auction, "skip"), onSkip, width, height, "skip");
        return button.Object.PinAt(Anchor.BottomRight, size: new(width, height), offset: new(-Theme.SpacingXL, Theme.SpacingXL));
    }
}
