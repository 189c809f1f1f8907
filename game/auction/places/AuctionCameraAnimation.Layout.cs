namespace Vantor;

partial class AuctionCameraAnimation
{
    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("camera_animation").FillParent();
        return home.Add<AuctionCameraAnimation>(view =>
        {
            view.skipButton = home.ActionButton(ButtonStyle.Secondary, new LocalizedText(Texts.Auction, "skip"), view.Skip, 180, 54, "skip").Object
                .PinAt(new(1, 0), new(180, 54), new(-Theme.SpacingXL, Theme.SpacingXL));
            var shown = home.AddFadeTransition();
            home.Add<UIPage>(page => page.transitions = [shown]);
        }).Object.Get<UIPage>()!;
    }
}
