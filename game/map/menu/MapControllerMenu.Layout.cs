using static Vantor.UI.UILoadingScreen;

namespace Vantor;

partial class MapControllerMenu
{
    const float CloudTransitionSeconds = 0.5f;

    /// <summary>The scale of the buttons over the map in a tall window.</summary>
    const float TallWindowEnlargement = 1.6f;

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
        backButton.Object.Add<TallWindowShift>(static shift => shift.Enlargement = TallWindowEnlargement);
        backButton.Object.Add<BackButtonUI>(backKey => backKey.button = backButton);
    }

    /// <summary>Adds one of the two scroll buttons in the lower right corner. They cover fewer pins there than at the edges of the screen.</summary>
    /// <param name="buttonIndex">0 for the left button, 1 for the right one.</param>
    SceneObject AddScrollButton(SceneObject content, string icon, int buttonIndex)
    {
        const float size = Theme.ButtonHeight;
        var button = content.AddIconButton(ButtonStyle.Dark, icon, () => OnReleaseScrollButton(buttonIndex), size);
        var buttonsToTheRight = 1 - buttonIndex;
        var distanceFromRight = Theme.SpacingL + buttonsToTheRight * (size + Theme.SpacingM);
        button.PinAt(Anchor.BottomRight, size: new(size), offset: new(-distanceFromRight, Theme.SpacingL));

        // in a tall window, both buttons are larger, and the left one makes space for the right one
        var extraDistance = buttonsToTheRight * size * (TallWindowEnlargement - 1);
        button.Object.Add<TallWindowShift>(shift =>
        {
            shift.Way = new(-extraDistance, 0);
            shift.Enlargement = TallWindowEnlargement;
        });
        return button.Object;
    }
}
