namespace Vantor;

/// <summary>The map's camera and its menu, for whoever leads the player over it.</summary>
public class GameplayMapMenu : Component
{
    public MapCameraControllerNew? cameraController;
    public MapControllerMenu mapController = null!;
}
