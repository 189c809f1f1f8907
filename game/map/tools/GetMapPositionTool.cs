namespace Vantor;

/// <summary>Tool for the designers of the map. It shows the map coordinates of the last tap.</summary>
public partial class GetMapPositionTool : Component
{
    const int defaultLayerOnly = 1;

    public RuntimeCurrentCameraScriptable runtimeCameraScriptableReference = GameData.Get<RuntimeCurrentCameraScriptable>();

    /// <summary>The cameras, which convert the position of a tap to a position on the map.</summary>
    public Cameras mainCamera = World.Current.Cameras;

    /// <summary>The marker at the last tapped position.</summary>
    public SceneObject pinTestPosition = null!;

    /// <summary>The background of the text with the coordinates.</summary>
    public SceneObject getMapPositionToolView = null!;
    public Text getMapPositionToolText = null!;

    readonly Listeners listeners = new();

    protected override void OnCreated() => listeners.Add<OnTap>(OnInputTapScreen);

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnEnabled()
    {
        SetToolVisible(true);
        UpdatePositionText();
    }

    protected override void OnDisabled() => SetToolVisible(false);

    void SetToolVisible(bool isOn)
    {
        pinTestPosition.SetActive(isOn);
        getMapPositionToolView.SetActive(isOn);
    }

    /// <summary>Moves the tool's marker to the tapped position on the map.</summary>
    void OnInputTapScreen(OnTap tap)
    {
        var isMapShown = runtimeCameraScriptableReference.Data.currentCamera == MyCameraType.MAP;
        if (!IsActiveAndEnabled || !isMapShown)
            return;

        var tappedPosition = HelperRaycast.GetPositionMouseWorldHit(mainCamera, layerMask: defaultLayerOnly);
        if (tappedPosition is null)
            return;

        // the marker stays at its height
        var marker = pinTestPosition;
        marker.Position = tappedPosition.Value with { Y = marker.Position.Y };
        UpdatePositionText();
    }

    void UpdatePositionText()
    {
        var position = pinTestPosition.LocalPosition;
        getMapPositionToolText.Content = string.Create(CultureInfo.InvariantCulture, $"x = {position.X:F2}, y = {position.Z:F2}");
    }
}
