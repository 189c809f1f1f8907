using static Vantor.UI.UILoadingScreen;

namespace Vantor;

partial class MapControllerMenu
{
    const float CloudSeconds = 0.5f;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("map page").FillParent();
        var menu = home.Add<MapControllerMenu>(menu =>
        {
            var content = home.Child("content").FillParent();
            menu.baseTransition = home.Add<CanvasGroupTransition>(fade =>
            {
                fade.objectToTween = content;
                fade.disableGOWhenDone = true;
                fade.movementTime = 0.2f;
            });
            menu.baseTransition.SetState(false);
            var back = content.Button(ButtonStyle.See, StringTables.Get(Texts.Base, "back_button"), menu.GoToCity, width: 190, name: "back");
            back.Object.PinAt(new(0, 0), new(190, Theme.ButtonHeight), new(Theme.SpacingL, Theme.SpacingL));
            back.Object.Add<BackButtonUI>(one => one.button = back);
            menu.scrollButtons = [Scroll("left", 0), Scroll("right", 1)];
            FeaturedPinIconsMenu.Build(content);
            menu.doTriggerCityCamera = home.Add<DoTriggerCameraWithPage>(static way =>
            {
                way.cameraType = MyCameraType.CITY;
                way.page = CityPages.Main;
                way.loadingScreenTransition = LoadingScreenType.CLOUNDS_TRANSITION;
                way.transitionTime = CloudSeconds;
            });

            SceneObject Scroll(string icon, int side) => content.IconButton(ButtonStyle.Dark, icon, () => menu.OnReleaseScrollButton(side), 56)
                .Object.PinAt(new(side, 0.5f), new(56), new(side == 0 ? Theme.SpacingM : -Theme.SpacingM, 0));
        });
        home.Add<GameplayMapMenu>(map =>
        {
            map.cameraController = Map.mapCameraController;
            map.mapController = menu;
        });
        return home.Add<UIPage>(page =>
        {
            page.onEnterPage.Add(menu.OnEnterPage);
            page.onExitPage.Add(menu.OnExitpage);
        });
    }
}
