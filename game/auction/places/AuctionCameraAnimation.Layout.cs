namespace Vantor;

partial class AuctionCameraAnimation
{
    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("camera_animation").FillParent();
        return root.Add<AuctionCameraAnimation>(view =>
        {
            view.skipButton = root.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Auction, "skip"), view.Skip, 180, 54, "skip").Object
                .PinAt(Anchor.BottomRight, size: new(180, 54), offset: new(-Theme.SpacingXL, Theme.SpacingXL));
            var transition = root.AddFadeTransition();
            root.Add<UIPage>(page => page.transitions = [transition]);
        }).Object.Get<UIPage>()!;
    }
}
