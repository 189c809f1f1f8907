namespace Vantor;

/// <summary>Gives access to the camera and the page of the world map.</summary>
public class GameplayMapMenu : Component
{
    public MapCameraControllerNew? cameraController;
    public MapControllerMenu mapController = null!;
}
