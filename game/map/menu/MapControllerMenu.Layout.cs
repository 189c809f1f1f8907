using static Vantor.UI.UILoadingScreen;

namespace Vantor;

partial class MapControllerMenu
{
    const float CloudTransitionSeconds = 0.5f;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("map page").FillParent();
        var menu = root.Add<MapControllerMenu>(static menu => menu.BuildContent());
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

    void BuildContent()
    {
        var content = Object.AddChild("content").FillParent();
        baseTransition = Object.Add<CanvasGroupTransition>(fade =>
        {
            fade.objectToTween = content;
            fade.disableGOWhenDone = true;
            fade.movementTime = 0.2f;
        });
        baseTransition.SetState(false);

        // the buttons over the map: back to the city, scrolling to both sides, and shortcuts to some pins
        var backButton = content.AddButton(ButtonStyle.Navigation, StringTables.Get(TextTables.Common, "back_button"), GoToCity, width: 190, name: "back");
        backButton.PinAt(Anchor.BottomLeft, size: new(190, Theme.ButtonHeight), offset: new(Theme.SpacingL, Theme.SpacingL));
        backButton.Object.Add<BackButtonUI>(backKey => backKey.button = backButton);
        scrollButtons = [AddScrollButton(content, "left", buttonIndex: 0), AddScrollButton(content, "right", buttonIndex: 1)];
        FeaturedPinIconsMenu.Build(content);

        // this component returns to the city, while clouds cover the screen
        doTriggerCityCamera = Object.Add<DoTriggerCameraWithPage>(static trigger =>
        {
            trigger.cameraType = MyCameraType.CITY;
            trigger.page = CityPages.Main;
            trigger.loadingScreenTransition = LoadingScreenType.CLOUNDS_TRANSITION;
            trigger.transitionTime = CloudTransitionSeconds;
        });
    }

    /// <summary>Adds a scroll button at the edge of the screen: 0 at the left edge, 1 at the right edge.</summary>
    SceneObject AddScrollButton(SceneObject content, string icon, int buttonIndex)
    {
        var button = content.AddIconButton(ButtonStyle.Dark, icon, () => OnReleaseScrollButton(buttonIndex), 56);
        var offsetX = buttonIndex == 0 ? Theme.SpacingM : -Theme.SpacingM;
        return button.Object.PinAt(new(buttonIndex, 0.5f), size: new(56), offset: new(offsetX, 0));
    }
}
