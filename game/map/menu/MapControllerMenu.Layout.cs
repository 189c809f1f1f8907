using static Vantor.UI.UILoadingScreen;

namespace Vantor;

partial class MapControllerMenu
{
    const float CloudTransitionSeconds = 0.5f;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("map page").FillParent();
        var menu = root.Add<MapControllerMenu>(menu =>
        {
            var content = root.AddChild("content").FillParent();
            menu.baseTransition = root.Add<CanvasGroupTransition>(fade =>
            {
                fade.objectToTween = content;
                fade.disableGOWhenDone = true;
                fade.movementTime = 0.2f;
            });
            menu.baseTransition.SetState(false);
            var back = content.AddButton(ButtonStyle.Navigation, StringTables.Get(TextTables.Common, "back_button"), menu.GoToCity, width: 190, name: "back");
            back.PinAt(Anchor.BottomLeft, size: new(190, Theme.ButtonHeight), offset: new(Theme.SpacingL, Theme.SpacingL));
            back.Object.Add<BackButtonUI>(component => component.button = back);
            menu.scrollButtons = [AddScrollButton("left", 0), AddScrollButton("right", 1)];
            FeaturedPinIconsMenu.Build(content);
            menu.doTriggerCityCamera = root.Add<DoTriggerCameraWithPage>(static trigger =>
            {
                trigger.cameraType = MyCameraType.CITY;
                trigger.page = CityPages.Main;
                trigger.loadingScreenTransition = LoadingScreenType.CLOUNDS_TRANSITION;
                trigger.transitionTime = CloudTransitionSeconds;
            });

            SceneObject AddScrollButton(string icon, int side) => content.AddIconButton(ButtonStyle.Dark, icon, () => menu.OnReleaseScrollButton(side), 56)
                .Object.PinAt(new(side, 0.5f), size: new(56), offset: new(side == 0 ? Theme.SpacingM : -Theme.SpacingM, 0));
        });
        root.Add<GameplayMapMenu>(map =>
        {
            map.cameraController = GameData.MapPins.mapCameraController;
            map.mapController = menu;
        });
        return root.Add<UIPage>(page =>
        {
            page.onEnterPage.Add(menu.OnEnterPage);
            page.onExitPage.Add(menu.OnExitpage);
        });
    }
}
