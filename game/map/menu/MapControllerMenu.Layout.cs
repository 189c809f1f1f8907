using static Vantor.UI.UILoadingScreen;

namespace Vantor;

partial class MapControllerMenu
{
    const float CloudTransitionSeconds = 0.5f;

    /// <summary>Builds the page with the buttons over the map.</summary>
    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("map page").FillParent();
        var menu = root.Add<MapControllerMenu>(static menu => menu.BuildContent());
        menu.AddAccessToMap();
        return root.Add<UIPage>(page =>
        {
            page.onEnterPage.Add(menu.OnEnterPage);
            page.onExitPage.Add(menu.OnExitpage);
        });
    }

    /// <summary>Adds the component that gives access to this menu and to the map's camera.</summary>
    void AddAccessToMap() => Object.Add<GameplayMapMenu>(access =>
    {
        access.cameraController = GameData.MapPins.mapCameraController;
        access.mapController = this;
    });

    void BuildContent()
    {
        var content = Object.AddChild("content").FillParent();
        BuildFade(content);
        BuildBackButton(content);
        scrollButtons = [AddScrollButton(content, "left", buttonIndex: 0), AddScrollButton(content, "right", buttonIndex: 1)];
        FeaturedPinIconsMenu.Build(content);
        AddSwitchToCity();
    }

    /// <summary>Adds the component that switches from the map back to the city, while clouds cover the screen.</summary>
    void AddSwitchToCity() => doTriggerCityCamera = Object.Add<DoTriggerCameraWithPage>(static trigger =>
    {
        trigger.cameraType = MyCameraType.CITY;
        trigger.page = CityPages.Main;
        trigger.loadingScreenTransition = LoadingScreenType.CLOUNDS_TRANSITION;
        trigger.transitionTime = CloudTransitionSeconds;
    });

    /// <summary>Lets the buttons over the map fade in and out. They are hidden at first.</summary>
    void BuildFade(SceneObject content)
    {
        baseTransition = Object.Add<CanvasGroupTransition>(fade =>
        {
            fade.objectToTween = content;
            fade.disableGOWhenDone = true;
            fade.movementTime = 0.2f;
        });
        baseTransition.SetState(false);
    }

    /// <summary>Adds the button that leads back to the city. The back key presses it, too.</summary>
    void BuildBackButton(SceneObject content)
    {
        const float width = 190;
        var text = StringTables.Get(TextTables.Common, "back_button");
        var backButton = content.AddButton(ButtonStyle.Navigation, text, GoToCity, width, name: "back");
        backButton.PinAt(Anchor.BottomLeft, size: new(width, Theme.ButtonHeight), offset: new(Theme.SpacingL, Theme.SpacingL));
        backButton.Object.Add<BackButtonUI>(backKey => backKey.button = backButton);
    }

    /// <summary>Adds a scroll button at the edge of the screen: 0 at the left edge, 1 at the right edge.</summary>
    SceneObject AddScrollButton(SceneObject content, string icon, int buttonIndex)
    {
        var button = content.AddIconButton(ButtonStyle.Dark, icon, () => OnReleaseScrollButton(buttonIndex), 56);
        var offsetX = buttonIndex == 0 ? Theme.SpacingM : -Theme.SpacingM;
        return button.Object.PinAt(new(buttonIndex, 0.5f), size: new(56), offset: new(offsetX, 0));
    }
}
