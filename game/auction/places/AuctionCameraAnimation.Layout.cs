namespace Vantor;

partial class AuctionCameraAnimation
{
    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("camera_animation").Filling();
        return home.Add<AuctionCameraAnimation>(view =>
        {
            view.skipButton = home.ActionButton(Style.Quiet, new LocalizedText(Texts.Auction, "skip"), view.Skip, 180, 54, "skip").Object.Pinned(new(1, 0), new(180, 54), new(-Theme.Far, Theme.Far));
            var shown = home.Fading();
            home.Add<UIPage>(page => page.transitions = [shown]);
        }).Object.Get<UIPage>()!;
    }
}
