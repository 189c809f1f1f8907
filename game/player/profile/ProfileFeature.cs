namespace Vantor;

/// <summary>The profile over the city, and as a page of its own.</summary>
public sealed class ProfileFeature : IFeature
{
    public void AddTo(World world)
    {
        ScenePages.Add(world, new(PopupCustomizePlayer.PageName, static canvas => PopupCustomizePlayer.Build(canvas).page) { IsPopup = true });
        world.Scenes.Register("profile", static _ => ShowAlone());
    }

    static void ShowAlone()
    {
        var info = Containers.Get<RuntimePlayerInfoScriptable>().Data;
        if (info.username.Length == 0)
        {
            info.username = "Riverside Pickers";
            info.avatarIndex = 2;
        }
        var ground = Canvas.Create("ground").Object.Child("ground").Filling();
        ground.Add<Shape>(static shape => shape.Style = Theme.CurtainTeal);
        var popups = Canvas.Create("profile", ScreenOrder.Popups).Object;
        var page = PopupCustomizePlayer.Build(popups).page;
        popups.Add<UIPopupsController>(controller =>
        {
            controller.listenToGlobalEvents = true;
            controller.controlledPages = [page];
        });
        Open().Forget();

        static async Task Open()
        {
            await Wait.NextFrame();
            Send(new TriggerOpenPopup(PopupCustomizePlayer.PageName));
        }
    }
}
