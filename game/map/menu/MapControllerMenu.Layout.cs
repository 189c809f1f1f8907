using static Vantor.UI.UILoadingScreen;

namespace Vantor;

partial class MapControllerMenu
{
    const float CloudsClose = 0.5f;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("map page").Filling();
        var menu = home.Add<MapControllerMenu>(menu =>
        {
            var content = home.Child("content").Filling();
            menu.baseTransition = home.Add<CanvasGroupTransition>(fade =>
            {
                fade.objectToTween = content;
                fade.disableGOWhenDone = true;
                fade.movementTime = 0.2f;
            });
            menu.baseTransition.SetState(false);
            var back = content.Button(Style.See, StringTables.Get(Texts.Base, "back_button"), menu.GoToCity, width: 190, name: "back");
            back.Object.Pinned(new(0, 0), new(190, Theme.ButtonHeight), new(Theme.Wide, Theme.Wide));
            back.Object.Add<BackButtonUI>(one => one.button = back);
            menu.scrollButtons = [Scroll("left", 0), Scroll("right", 1)];
            FeaturedPinIconsMenu.Build(content);
            menu.doTriggerCityCamera = home.Add<DoTriggerCameraWithPage>(static way =>
            {
                way.cameraType = MyCameraType.CITY;
                way.page = CityPages.Main;
                way.loadingScreenTransition = LoadingScreenType.CLOUNDS_TRANSITION;
                way.transitionTime = CloudsClose;
            });

            SceneObject Scroll(string icon, int side) => content.IconButton(Style.Dark, icon, () => menu.OnReleaseScrollButton(side), 56)
                .Object.Pinned(new(side, 0.5f), new(56), new(side == 0 ? Theme.Room : -Theme.Room, 0));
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
