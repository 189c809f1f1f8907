namespace Vantor;

/// <summary>Holds the map's camera and menu, for code that moves the player over the map.</summary>
public class GameplayMapMenu : Component
{
    public MapCameraControllerNew? cameraController;
    public MapControllerMenu mapController = null!;
}
