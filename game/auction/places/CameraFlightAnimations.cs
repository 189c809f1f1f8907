namespace Vantor;

/// <summary>The camera's flights into a storage unit. All positions are relative to the end of the flight.</summary>
static class CameraFlightAnimations
{
    /// <summary>The first state of the animator, in which the camera doesn't fly. <see cref="Animator.Reset"/> leads back to it.</summary>
    const string RestStateName = "rest";

    const float FlightSeconds = 1.7f;

    /// <summary>The smallest distance between the camera and the top of the door opening, in metres.</summary>
    public const float Headroom = 0.45f;

    /// <summary>The smallest height of the camera above the floor, in metres.</summary>
    const float MinHeight = 0.25f;

    // No path comes closer to the items than its end. Otherwise, the camera would have to back off, and would turn quickly while it passes the items

    /// <summary>The path of a camera flight low over the floor. At the end, the camera rises and shows all items.</summary>
    static readonly Vector3[] lowPath = [new(0.3f, -0.4f, 2.5f), new(0.45f, -0.85f, 1.5f), new(0.25f, -0.6f, 0.6f), Vector3.Zero];

    /// <summary>The path of a camera flight above the items. The camera looks down on them.</summary>
    static readonly Vector3[] highPath = [new(-0.3f, -0.2f, 2.5f), new(-0.4f, 0.25f, 1.5f), new(-0.2f, 0.3f, 0.6f), Vector3.Zero];

    /// <summary>The path of a camera flight that shows the items from the left, and then leads to the middle.</summary>
    static readonly Vector3[] sidePath = [new(-0.3f, -0.3f, 2.5f), new(-1, -0.35f, 1.5f), new(-0.9f, -0.25f, 0.6f), Vector3.Zero];

    public static readonly IReadOnlyList<string> FlightNames = ["low", "over", "around"];

    static readonly Vector3[][] flightPaths = [lowPath, highPath, sidePath];

    /// <summary>
    /// Adds all flights to an animator. The camera first looks at the focal point. Until the end, it turns to the direction of the camera that is shown next.
    /// </summary>
    /// <param name="pathScale">The size of the storage unit, as a multiple of the usual size. The paths are larger by this factor.</param>
    /// <param name="doorOpeningHeight">The height of the storage unit's door opening in metres. The camera stays below it.</param>
    public static void AddFlights(
        Animator animator, SceneObject camera, SceneObject nextCamera, SceneObject focalPoint, float pathScale, float doorOpeningHeight)
    {
        animator.AddState(new(RestStateName));
        for (var index = 0; index < flightPaths.Length; index++)
        {
            var path = new Path3D([.. flightPaths[index].Select(position => position * pathScale)], PathType.CatmullRom);
            AddFlight(FlightNames[index], flightNumber: index + 1, path);
        }

        void AddFlight(string name, int flightNumber, Path3D path)
        {
            animator.AddState(new(name, FlightSeconds)
            {
                OnEntered = static () => HelperCore.TriggerAudio(AudioList.AUCTION_CAMERA_MOVE),
                ShowAtProgress = progress => ShowFlight(path, progress),
            });

            // the flight starts when AuctionSpaceView sets this parameter to its number
            animator.AddTransition(from: RestStateName, to: name, self => self.GetInt(AuctionSpaceView.CAMERA_ANIMATION_TRIGGER) == flightNumber);
        }

        void ShowFlight(Path3D path, float progress)
        {
            var easedProgress = Ease.SineInOut.GetProgress(progress);
            camera.LocalPosition = path.GetPoint(easedProgress);
            KeepBetweenFloorAndDoorOpening(camera, doorOpeningHeight);

            var rotationToFocalPoint = Maths.DirectionToRotation(focalPoint.Position - camera.Position);
            camera.Rotation = Quaternion.Slerp(rotationToFocalPoint, nextCamera.Rotation, easedProgress);
        }
    }

    /// <summary>Lowers the camera if it would fly through the wall above the door opening, and raises it if it would fly through the floor.</summary>
    static void KeepBetweenFloorAndDoorOpening(SceneObject camera, float doorOpeningHeight)
    {
        var position = camera.Position;
        var maxHeight = GetMaxHeight(position.Z, doorOpeningHeight);
        camera.Position = position with { Y = Maths.Clamp(position.Y, MinHeight, maxHeight) };
    }

    /// <summary>Returns how high the camera may fly: below the top of the door opening, and higher behind it.</summary>
    /// <param name="z">The camera's distance in front of the door. It is negative inside the storage unit.</param>
    static float GetMaxHeight(float z, float doorOpeningHeight)
    {
        var maxHeightInDoor = doorOpeningHeight - Headroom;
        var metresPastDoor = MathF.Max(0, -z - Headroom);
        return maxHeightInDoor + metresPastDoor;
    }
}
