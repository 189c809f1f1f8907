namespace Vantor;

static partial class AuctionPlaces
{
    /// <summary>The vertical field of view of the cameras inside a storage unit, in degrees.</summary>
    const float UnitFieldOfView = 50;

    /// <summary>The field of view of the camera that shows a door, in degrees.</summary>
    const float DoorFieldOfView = 44;

    /// <summary>The name of the model that covers a storage unit from outside, to keep the daylight out.</summary>
    public const string DaylightBlockerModelName = "unit_lid";

    const float JerkEnd = 0.12f, PauseEnd = 0.42f, OpenSeconds = 1.1f, ShutSeconds = 0.3f;

    /// <summary>Builds a place with its lighting and its storage units, whose doors are shut. Returns the units.</summary>
    public static List<AuctionSpaceView> BuildPlaceAndGetStorageUnits(AuctionPlace place)
    {
        var root = new SceneObject(place.Id);
        root.Add<SceneLighting>(lighting => lighting.LightingWhileEnabled = place.Lighting);
        AddModel(root, place.Id);

        // the roofs and the background cast no shadow, because it would darken the items inside the storage units
        AddModel(new SceneObject("backdrop", root), $"{place.Id}_backdrop", castsShadow: false);
        var opening = new SceneObject("opening camera");
        opening.Add<VirtualCamera>(static camera =>
        {
            camera.VerticalFieldOfViewDegrees = 40;
            camera.NearDistance = 0.2f;
        });

        // moves the camera back on a narrow screen, so that it shows the same part of the place
        var ((from, target), screen) = (place.ArrivalView, World.Current.Ui.ScreenSizeInPixels);
        PlaceCamera(opening, (target + (from - target) * MathF.Max(1, 16f / 9 * screen.Y / screen.X)) * place.UnitScale, target * place.UnitScale);
        Array.ForEach(place.LightCones, beam => AddLightCone(root, beam));

        // adds a cover on each side of the row of storage units, to keep the daylight out. This isn't needed if the storage units have no lighting of their own
        if (place.StorageUnitLighting is not null)
            foreach (var side in (ReadOnlySpan<int>)[-1, place.StorageUnitCount])
                AddModel(new SceneObject("lid", root)
                {
                    LocalPosition = new((side - place.StorageUnitCount / 2) * place.StorageUnitDistance, 0, 0),
                    LocalScale = new(place.UnitScale),
                }, DaylightBlockerModelName);
        var unitPositions = place.CustomUnitOffsetsFromCentre
            ?? [.. Enumerable.Range(0, place.StorageUnitCount).Select(unit => ((unit - place.StorageUnitCount / 2) * place.StorageUnitDistance, 1f))];
        return [.. unitPositions.Select((position, index) =>
        {
            var space = new SceneObject($"space {index + 1}") { LocalPosition = new(position.X, 0, 0) };
            AddModel(space, $"{place.Id}_{index + 1}");
            var view = BuildUnit(place, space);
            space.LocalScale = new(position.Scale);
            return view;
        })];
    }

    static void AddModel(SceneObject parent, string model, bool castsShadow = true)
    {
        if (ModelLibrary.Shared.ContainsModel(model))
            parent.Add<ModelView>(view =>
            {
                view.ModelName = model;
                view.CastsShadow = castsShadow;
            });
    }

    static void AddLightCone(SceneObject parent, AuctionPlace.LightConeSettings beam)
    {
        var direction = beam.GroundPosition - beam.LampPosition;
        var cone = new SceneObject("beam", parent)
        {
            LocalPosition = beam.LampPosition,
            LocalScale = new(beam.GroundRadius, Vector3.Distance(beam.LampPosition, beam.GroundPosition) / LightCone.ModelLengthMetres, beam.GroundRadius),
        };
        cone.LocalRotation = Maths.DirectionToRotation(direction) * Quaternion.CreateFromAxisAngle(Vector3.UnitX, -MathF.PI / 2);
        cone.Add<LightCone>(lightBeam =>
        {
            lightBeam.ColourVariantName = beam.ColourVariantName;
            lightBeam.MaxOpacity = beam.Opacity;
        });
    }

    static AuctionSpaceView BuildUnit(AuctionPlace place, SceneObject space)
    {
        new SceneObject("floor", space) { Layer = (int)LayerType.AUCTION_SPACE }.Add<BoxCollider>(floor =>
        {
            floor.Size = place.ItemAreaSize;
            floor.Centre = new(0, place.ItemAreaSize.Y / 2, -0.35f - place.ItemAreaSize.Z / 2);
        });
        if (place.DoorLampBrightness > 0)
            new SceneObject("door lamp", space) { LocalPosition = new(0, 3, 1.5f) }.Add<Lamp>(lamp =>
            {
                lamp.Intensity = place.DoorLampBrightness;
                lamp.LightRadius = 6.5f;
            });
        var focalPoint = new SceneObject("focal point", space) { LocalPosition = new Vector3(0, 0.55f, -2.1f) * place.UnitScale };
        var inspectionCamera = new SceneObject("inspection camera", space);
        inspectionCamera.IsActiveSelf = false;
        var camera = inspectionCamera.Add<MinVisibleWidthCamera>(static camera => ConfigureCamera(camera, 2, 1.4f, UnitFieldOfView));
        var doorCamera = new SceneObject("door camera", inspectionCamera);
        var doorView = doorCamera.Add<VirtualCamera>(static camera => ConfigureCamera(camera, 5, 1.4f, DoorFieldOfView));
        var flight = new SceneObject("flight", space);
        var flightParent = new SceneObject("flight parent", flight);
        var flightCamera = new SceneObject("flight camera", flightParent);
        var flightView = flightCamera.Add<VirtualCamera>(static camera => ConfigureCamera(camera, 9, 0.5f, UnitFieldOfView));
        var light = new SceneObject("light", space) { LocalPosition = place.BulbPosition }.Add<StorageUnitLight>(unitLight =>
        {
            unitLight.Place = place;
            unitLight.CamerasShowingUnitLighting = [camera, flightView];
        });
        var (door, height) = BuildDoor(place, space, doorView, light);
        var animator = flight.Add<Animator>();
        CameraFlightAnimations.AddFlights(animator, flightCamera, focalPoint, place.UnitScale, place.DoorOpeningSize.Y);
        var view = space.Add<AuctionSpaceView>(view =>
        {
            view.thisCamera = camera;
            view.focalPoint = focalPoint;
            view.doorCamera = doorCamera;
            view.doorFeedbacks = door;
            view.doorFeedbackTime = place.HasLockedDoors ? 2.2f : 1.2f;
            view.doorSound.audioClip = place.DoorSound;
            view.cameraAnimator = animator;
            view.cameraAnimations = CameraFlightAnimations.FlightNames.Index().ToDictionary(static flight => flight.Index + 1, static flight => flight.Item);
            view.animationCameraParent = flightParent;
            view.animationCamera = flightCamera;
            view.autoFixPositionOffset = new(0, 1.02f * place.UnitScale + 0.4f * (place.UnitScale - 1), -1.1f + 3 * (place.UnitScale - 1));
        });
        inspectionCamera.Position = flightParent.Position;
        inspectionCamera.Rotation = Maths.DirectionToRotation(focalPoint.Position - inspectionCamera.Position);
        PlaceCamera(doorCamera, space.Position + new Vector3(0.9f, 1.45f, 4.8f) * place.UnitScale,
            space.Position + new Vector3(0, height * 0.5f + 0.62f * place.UnitScale, 0));
        view.StoreDoorCameraPose();
        inspectionCamera.Add<AuctionInspectCameraController>(controller =>
        {
            controller.cameraFocalPoint = focalPoint;
            controller.cameraOrigin = inspectionCamera;
            controller.minZoomDistance *= place.UnitScale;
            controller.maxZoomDistance *= place.UnitScale;
            controller.ceilingHeight = place.ItemAreaSize.Y - 0.15f;
        });
        return view;
    }

    static void ConfigureCamera(VirtualCamera camera, int priority, float blendSeconds, float fieldOfView)
    {
        camera.Priority = priority;
        camera.BlendSeconds = blendSeconds;
        camera.VerticalFieldOfViewDegrees = fieldOfView;
        camera.NearDistance = 0.1f;
    }

    static void PlaceCamera(SceneObject camera, Vector3 position, Vector3 target)
    {
        camera.Position = position;
        camera.Rotation = Maths.DirectionToRotation(target - position);
    }

    static (FeedbacksSystem Opening, float LockHeight) BuildDoor(AuctionPlace place, SceneObject space, VirtualCamera lockCamera, StorageUnitLight light)
    {
        var doorModel = new SceneObject("door", space).Add<ModelView>(view => view.ModelName = place.DoorModel);
        var lockPosition = doorModel.FindPoint("lock")!.Value.Translation - doorModel.Object.Position;
        var animator = doorModel.Object.Add<Animator>()
            .AddState(new("shut") { OnEntered = () => place.MoveDoor(doorModel, 0) })
            .AddState(new("opening", OpenSeconds)
            {
                OnEntered = light.DarkenUnitWhileDoorOpens,
                ShowAtProgress = progress => place.MoveDoor(doorModel, GetOpenFraction(progress)),
                NextStateName = AuctionDoor.OPEN_STATE_NAME,
            })
            .AddState(new(AuctionDoor.OPEN_STATE_NAME)
            {
                OnEntered = () =>
                {
                    place.MoveDoor(doorModel, 1);
                    light.FlickerBulbOn();
                },
            })
            .AddState(new("shutting", ShutSeconds)
            {
                ShowAtProgress = progress => place.MoveDoor(doorModel, 1 - Ease.QuadIn.GetProgress(progress)),
                NextStateName = "shut",
            })
            .AddTransition("shut", "opening", static self => self.GetBool("enable"))
            .AddTransition("opening", "shut", static self => !self.GetBool("enable"))
            .AddTransition(AuctionDoor.OPEN_STATE_NAME, "shutting", static self => !self.GetBool("enable"));
        var doorTransition = doorModel.Object.Add<AnimatorTransition>(created =>
        {
            created.myAnimator = animator;
            created.hasEntered = false;
        });
        if (!place.HasLockedDoors)
        {
            doorModel.Object.Add<AuctionDoor>(door =>
            {
                door.doorTransition = doorTransition;
                door.lockObjects = [lockCamera.Object];
            });
            return (space.Add<FeedbacksSystem>(feedbacks => feedbacks.Add(new BaseTransitionFeedback { transition = doorTransition })), lockPosition.Y);
        }

        var locks = new SceneObject("lock", space) { LocalPosition = lockPosition };
        var opening = locks.Add<AuctionLockAnimation>(created =>
        {
            created.doortransition = doorTransition;
            created.doorSound.audioClip = place.DoorSound;
            created.virtualCamera = lockCamera;
        });
        var lockTransition = locks.Add<AnimatorTransition>(static created => created.hasEntered = false);
        locks.Add<AuctionDoor>(door =>
        {
            door.lockAnimators = PadlockAnimations.BuildAnimators(locks, lockPosition.Y, opening);
            door.lockTransition = lockTransition;
            door.doorTransition = doorTransition;

            // the camera that looks at the lock is switched off together with the lock
            door.lockObjects = [locks, lockCamera.Object];
        });
        return (space.Add<FeedbacksSystem>(feedbacks => feedbacks.Add(new BaseTransitionFeedback { transition = lockTransition })), lockPosition.Y);
    }

    /// <summary>
    /// Returns how far a door is open at a moment of its animation: 0 is shut, 1 is open. It jerks open a little, waits, and then flies open, for a moment even
    /// beyond 1.
    /// </summary>
    static float GetOpenFraction(float progress) => progress switch
    {
        < JerkEnd => 0.07f * Ease.BackOut.GetProgress(progress / JerkEnd),
        < PauseEnd => 0.07f,
        _ => 0.07f + 0.93f * Ease.BackOut.GetProgress((progress - PauseEnd) / (1 - PauseEnd)),
    };
}
