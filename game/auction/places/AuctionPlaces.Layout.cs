namespace Vantor;

static partial class AuctionPlaces
{
    /// <summary>The vertical field of view of the cameras inside a storage unit, in degrees.</summary>
    const float UnitFieldOfView = 50;

    /// <summary>The field of view of the camera that shows a door, in degrees.</summary>
    const float DoorFieldOfView = 44;

    /// <summary>The name of the model that covers a storage unit from outside, to keep the daylight out.</summary>
    public const string DaylightBlockerModelName = "unit_lid";

    /// <summary>The part of a place's model with the beams above the ground in front of the doors.</summary>
    public const string CeilingPartName = "ceiling";

    /// <summary>How long the player waits until a door is open far enough for the camera, in seconds. If the door has a lock, the lock is opened first.</summary>
    const float LockedDoorSeconds = 2.5f, UnlockedDoorSeconds = 0.85f;

    const float OpenSeconds = 2, ShutSeconds = 0.6f;

    /// <summary>The progress of the opening, from 0 to 1, at which a door is ajar.</summary>
    const float AjarProgress = 0.28f;

    /// <summary>Builds a place with its lighting and its storage units, whose doors are shut. Returns the units.</summary>
    public static List<AuctionSpaceView> BuildPlaceAndGetStorageUnits(AuctionPlace place)
    {
        var root = new SceneObject(place.Id);
        root.Add<SceneLighting>(lighting => lighting.LightingWhileEnabled = place.Lighting);
        AddModel(root, place.Id);

        // the roofs and the background cast no shadow, because it would darken the items inside the storage units
        AddModel(new SceneObject("backdrop", root), $"{place.Id}_backdrop", castsShadow: false);
        AddArrivalCamera(place);
        foreach (var lightCone in place.LightCones)
            AddLightCone(root, lightCone);

        if (place.HasDarkStorageUnits)
            AddDaylightBlockers(root, place);
        return BuildUnits(place);
    }

    /// <summary>Adds the camera that shows the place when the player arrives.</summary>
    static void AddArrivalCamera(AuctionPlace place)
    {
        var cameraObject = new SceneObject("opening camera");
        cameraObject.Add<VirtualCamera>(static camera =>
        {
            camera.VerticalFieldOfViewDegrees = 40;
            camera.NearDistance = 0.2f;
        });

        // On a screen that is narrower than usual, moves the camera back, so that it shows the same part of the place. From too far away, the view would swing
        // past the door on its way there
        const float usualAspectRatio = 16f / 9, maxDistanceFactor = 1.7f;
        var screen = World.Current.Ui.ScreenSizeInPixels;
        var distanceFactor = Math.Clamp(usualAspectRatio * screen.Y / screen.X, 1, maxDistanceFactor);
        var (usualPosition, target) = place.ArrivalView;
        var position = target + (usualPosition - target) * distanceFactor;

        // an upright window only has enough width for the people if they are in the middle
        var waySideways = World.Current.Ui.IsScreenTall && place.HasWaitingBidders ? GetWayToWaitingBidders(place) : Vector3.Zero;
        PlaceCamera(cameraObject, position * place.UnitScale, (target + waySideways) * place.UnitScale);
    }

    /// <summary>Returns how far to the side the arrival camera must look to have the people in front of the doors in the middle of its view.</summary>
    static Vector3 GetWayToWaitingBidders(AuctionPlace place)
    {
        var (position, target) = place.ArrivalView;
        var viewDirection = target - position;
        var right = Vector3.Normalize(Vector3.Cross(viewDirection, Vector3.UnitY));
        var wayToPeople = place.WaitingBiddersOffset + WaitingBidders.Middle - target;
        return right * Vector3.Dot(wayToPeople, right);
    }

    /// <summary>Adds a cover on each side of the row of storage units, to keep the daylight out.</summary>
    static void AddDaylightBlockers(SceneObject root, AuctionPlace place)
    {
        var leftOfFirstUnit = GetUnitX(place, index: -1);
        var rightOfLastUnit = GetUnitX(place, index: place.StorageUnitCount);
        AddDaylightBlocker(root, leftOfFirstUnit, place.UnitScale);
        AddDaylightBlocker(root, rightOfLastUnit, place.UnitScale);
    }

    static void AddDaylightBlocker(SceneObject root, float x, float scale)
    {
        var cover = new SceneObject("lid", root) { LocalPosition = new(x, 0, 0), LocalScale = new(scale) };
        AddModel(cover, DaylightBlockerModelName);
    }

    static List<AuctionSpaceView> BuildUnits(AuctionPlace place)
    {
        // most places have a row of storage units with the same size
        var units = new List<AuctionSpaceView>();
        var positions = place.CustomUnitPositions ?? GetPositionsInRow(place);
        for (var index = 0; index < positions.Length; index++)
        {
            var (x, scale) = positions[index];
            var unit = new SceneObject($"space {index + 1}") { LocalPosition = new(x, 0, 0) };
            AddModel(unit, $"{place.Id}_{index + 1}");
            units.Add(BuildUnit(place, unit));

            // scales the whole storage unit at the end, after all its parts were placed for the usual size
            unit.LocalScale = new(scale);
        }

        return units;
    }

    /// <summary>Returns the positions of storage units that stand side by side and have the usual size.</summary>
    static (float X, float Scale)[] GetPositionsInRow(AuctionPlace place)
    {
        var positions = new (float X, float Scale)[place.StorageUnitCount];
        for (var index = 0; index < positions.Length; index++)
            positions[index] = (GetUnitX(place, index), Scale: 1);
        return positions;
    }

    /// <summary>Returns the horizontal position of a storage unit that stands in a row with the others. The middle unit stands at 0.</summary>
    /// <param name="index">The unit's index from left to right. The positions before the first unit and after the last one are valid, too.</param>
    static float GetUnitX(AuctionPlace place, int index) => (index - place.StorageUnitCount / 2) * place.StorageUnitSpacing;

    /// <summary>Shows a 3D model, if a model with this name exists.</summary>
    static void AddModel(SceneObject parent, string model, bool castsShadow = true)
    {
        if (ModelLibrary.Shared.ContainsModel(model))
            parent.Add<ModelView>(view =>
            {
                view.ModelName = model;
                view.CastsShadow = castsShadow;
            });
    }

    static void AddLightCone(SceneObject parent, AuctionPlace.LightConeSettings settings)
    {
        var wayDown = settings.GroundPosition - settings.LampPosition;
        var lengthToGround = wayDown.Length();

        // the round end of a slanting cone slants, too, so one side of it would be above the ground: at this fraction of the lamp's height
        var slope = new Vector2(wayDown.X, wayDown.Z).Length() / -wayDown.Y;
        var raisedSideFraction = slope * settings.GroundRadius / lengthToGround;

        // a longer cone reaches the ground on this side, too
        var stretchFactor = 1 / (1 - raisedSideFraction);
        var radius = settings.GroundRadius * stretchFactor;
        var cone = new SceneObject("beam", parent)
        {
            LocalPosition = settings.LampPosition,
            LocalScale = new(radius, lengthToGround * stretchFactor / LightCone.ModelLengthMetres, radius),
        };

        // DirectionToRotation turns objects that point forwards, but the model's cone points downwards
        var downToForward = Quaternion.CreateFromAxisAngle(Vector3.UnitX, -MathF.PI / 2);
        var forwardToGround = Maths.DirectionToRotation(wayDown);
        cone.LocalRotation = forwardToGround * downToForward;
        cone.Add<LightCone>(lightCone =>
        {
            lightCone.ColourVariantName = settings.ColourVariantName;
            lightCone.MaxOpacity = settings.Opacity;
        });
    }

    /// <summary>Builds the parts of a storage unit: the area for its items, its lamps, its door, and the cameras that show it.</summary>
    static AuctionSpaceView BuildUnit(AuctionPlace place, SceneObject unit)
    {
        AddItemArea(place, unit);
        if (place.DoorLampBrightness > 0)
            AddDoorLamp(place, unit);
        var focalPoint = new SceneObject("focal point", unit) { LocalPosition = new Vector3(0, 0.55f, -2.1f) * place.UnitScale };

        // without locks, the doors open one after the other, and the camera moves faster between them
        var (doorBlendSeconds, inspectionBlendSeconds) = place.HasLockedDoors ? (1.1f, 1.4f) : (0.65f, 1);

        // the door's camera is attached to the camera for inspecting the items, so both work only while the player is at this storage unit
        var inspectionCamera = AddInspectionCamera(unit, inspectionBlendSeconds);
        var doorCamera = AddCamera("door camera", inspectionCamera.Object, priority: 5, doorBlendSeconds, DoorFieldOfView);

        // the camera that flies into the storage unit. Its flights end at the position of its parent
        var flight = new SceneObject("flight", unit);
        var flightEnd = new SceneObject("flight parent", flight);
        var flightCamera = AddCamera("flight camera", flightEnd, priority: 9, blendSeconds: 1.2f, UnitFieldOfView);

        var light = AddUnitLight(place, unit, [inspectionCamera, flightCamera]);
        var (doorFeedbacks, lockHeight) = BuildDoor(place, unit, doorCamera, light);
        var flightAnimator = flight.Add<Animator>();
        CameraFlightAnimations.AddFlights(
            flightAnimator, flightCamera.Object, nextCamera: inspectionCamera.Object, focalPoint, place.UnitScale, place.DoorOpeningSize.Y);

        var view = unit.Add<AuctionSpaceView>(view =>
        {
            view.thisCamera = inspectionCamera;
            view.focalPoint = focalPoint;
            view.doorCamera = doorCamera.Object;
            view.doorFeedbacks = doorFeedbacks;
            view.doorFeedbackTime = place.HasLockedDoors ? LockedDoorSeconds : UnlockedDoorSeconds;
            view.doorSound.audioClip = place.DoorSound;
            view.cameraAnimator = flightAnimator;

            // the numbers of the flights begin with 1
            view.cameraAnimations = CameraFlightAnimations.FlightNames.Index().ToDictionary(static flight => flight.Index + 1, static flight => flight.Item);
            view.animationCameraParent = flightEnd;
            view.animationCamera = flightCamera.Object;
            view.autoFixPositionOffset = GetFlightEndOffset(place.UnitScale);
        });

        // the view has moved the end of the flights to its place. From there, the player inspects the items
        var inspectionCameraObject = inspectionCamera.Object;
        inspectionCameraObject.Position = flightEnd.Position;
        inspectionCameraObject.Rotation = Maths.DirectionToRotation(focalPoint.Position - inspectionCameraObject.Position);
        AddInspectionControls(place, inspectionCameraObject, focalPoint);

        PlaceDoorCamera(place, unit, doorCamera.Object, lockHeight);
        view.StoreDoorCameraPose();
        return view;
    }

    /// <summary>Adds the camera with which the player inspects the items. It is switched off until the player is at this storage unit.</summary>
    static MinVisibleWidthCamera AddInspectionCamera(SceneObject unit, float blendSeconds)
    {
        var cameraObject = new SceneObject("inspection camera", unit);
        cameraObject.IsActiveSelf = false;
        return cameraObject.Add<MinVisibleWidthCamera>(camera => ConfigureCamera(camera, priority: 2, blendSeconds, UnitFieldOfView));
    }

    /// <summary>Returns where the camera's flights end. In a larger storage unit, they end higher and further away from the items.</summary>
    static Vector3 GetFlightEndOffset(float unitScale)
    {
        var additionalScale = unitScale - 1;
        return new(0, 1.02f * unitScale + 0.4f * additionalScale, -1.1f + 3 * additionalScale);
    }

    /// <summary>Places a camera in front of the door, a little to the side. It looks at a point above the middle between floor and lock.</summary>
    static void PlaceDoorCamera(AuctionPlace place, SceneObject unit, SceneObject doorCamera, float lockHeight)
    {
        var cameraOffset = new Vector3(0.9f, 1.45f, 4.8f) * place.UnitScale;
        var targetOffset = new Vector3(0, lockHeight * 0.5f + 0.62f * place.UnitScale, 0);
        PlaceCamera(doorCamera, unit.Position + cameraOffset, unit.Position + targetOffset);
    }

    /// <summary>Adds the area in which items may stand. It begins on the floor, a little behind the door.</summary>
    static void AddItemArea(AuctionPlace place, SceneObject unit)
    {
        // the door is at 0. Negative values lead into the storage unit
        const float frontZ = -0.35f;

        var size = place.ItemAreaSize;
        var floorObject = new SceneObject("floor", unit) { Layer = (int)LayerType.AUCTION_SPACE };
        floorObject.Add<BoxCollider>(area =>
        {
            area.Size = size;
            area.Centre = new(0, size.Y / 2, frontZ - size.Z / 2);
        });
    }

    static void AddDoorLamp(AuctionPlace place, SceneObject unit)
    {
        // above the door, on its outer side
        var lampObject = new SceneObject("door lamp", unit) { LocalPosition = new(0, 3, 1.5f) };
        lampObject.Add<Lamp>(lamp =>
        {
            lamp.Intensity = place.DoorLampBrightness;
            lamp.LightRadius = 6.5f;
        });
    }

    static StorageUnitLight AddUnitLight(AuctionPlace place, SceneObject unit, VirtualCamera[] camerasInsideUnit)
    {
        var lightObject = new SceneObject("light", unit) { LocalPosition = place.BulbPosition };
        return lightObject.Add<StorageUnitLight>(light =>
        {
            light.Place = place;
            light.CamerasShowingUnitLighting = camerasInsideUnit;
        });
    }

    /// <summary>Lets the player turn the camera around the items and zoom.</summary>
    static void AddInspectionControls(AuctionPlace place, SceneObject camera, SceneObject focalPoint) =>
        camera.Add<AuctionInspectCameraController>(controller =>
        {
            controller.cameraFocalPoint = focalPoint;
            controller.cameraOrigin = camera;
            controller.minZoomDistance *= place.UnitScale;
            controller.maxZoomDistance *= place.UnitScale;
            controller.ceilingHeight = place.DoorOpeningSize.Y - CameraFlightAnimations.Headroom;
        });

    static VirtualCamera AddCamera(string name, SceneObject parent, int priority, float blendSeconds, float fieldOfView)
    {
        var cameraObject = new SceneObject(name, parent);
        return cameraObject.Add<VirtualCamera>(camera => ConfigureCamera(camera, priority, blendSeconds, fieldOfView));
    }

    /// <param name="priority">If several cameras are active, the one with the highest priority is used.</param>
    /// <param name="blendSeconds">How long the view takes to move from another camera to this one.</param>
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

    /// <summary>
    /// Builds the door of a storage unit, and its lock if the place has locked doors. Returns the effects that open the door, and the height at which its lock
    /// hangs.
    /// </summary>
    static (FeedbacksSystem Opening, float LockHeight) BuildDoor(AuctionPlace place, SceneObject unit, VirtualCamera doorCamera, StorageUnitLight light)
    {
        var doorModel = new SceneObject("door", unit).Add<ModelView>(view =>
        {
            view.ModelName = place.DoorModel;

            // the door's shadow follows each of its movements, so that the sunlight enters the storage unit gradually
            view.MovesConstantly = true;
        });
        var lockPosition = doorModel.FindPoint("lock")!.Value.Translation - doorModel.Object.Position;
        var doorAnimator = AddDoorAnimator(place, doorModel, light);
        var doorTransition = AddOpeningTransition(doorModel.Object);
        doorTransition.myAnimator = doorAnimator;

        var openingTransition = place.HasLockedDoors
            ? AddLockThatOpensDoor(place, unit, lockPosition, doorTransition, doorCamera)
            : AddDoorWithoutLock(doorModel.Object, doorTransition, doorCamera);
        var opening = unit.Add<FeedbacksSystem>(feedbacks => feedbacks.Add(new BaseTransitionFeedback { transition = openingTransition }));
        return (opening, lockPosition.Y);
    }

    /// <summary>Adds the transition that opens and shuts a door or its lock. At first, the door or the lock is shut. The transition still needs an animator.
    /// </summary>
    static AnimatorTransition AddOpeningTransition(SceneObject target) => target.Add<AnimatorTransition>(static transition => transition.hasEntered = false);

    /// <summary>Adds the component for a door without a lock. Returns the transition that opens the door.</summary>
    static AnimatorTransition AddDoorWithoutLock(SceneObject doorObject, AnimatorTransition doorTransition, VirtualCamera doorCamera)
    {
        doorObject.Add<AuctionDoor>(door =>
        {
            door.doorTransition = doorTransition;

            // this camera is switched off when the door is open
            door.lockObjects = [doorCamera.Object];
        });
        return doorTransition;
    }

    /// <summary>Adds a lock to a door. Returns the transition that opens the lock, which then opens the door.</summary>
    static AnimatorTransition AddLockThatOpensDoor(
        AuctionPlace place, SceneObject unit, Vector3 position, AnimatorTransition doorTransition, VirtualCamera doorCamera)
    {
        var padlock = new SceneObject("lock", unit) { LocalPosition = position };
        var doorOpener = AddDoorOpener(place, padlock, doorTransition, doorCamera);
        var lockTransition = AddOpeningTransition(padlock);
        padlock.Add<AuctionDoor>(door =>
        {
            // the lock's transition plays one of these animations, which tells the door opener when the lock falls off
            door.lockAnimators = PadlockAnimations.BuildAnimators(padlock, lockHeightAboveFloor: position.Y - place.GroundHeight, doorOpener);
            door.lockTransition = lockTransition;
            door.doorTransition = doorTransition;

            // the camera that looks at the door is switched off together with the lock
            door.lockObjects = [padlock, doorCamera.Object];
        });
        return lockTransition;
    }

    /// <summary>Adds the component that opens the door when the lock falls off.</summary>
    static AuctionLockAnimation AddDoorOpener(AuctionPlace place, SceneObject padlock, AnimatorTransition doorTransition, VirtualCamera doorCamera) =>
        padlock.Add<AuctionLockAnimation>(opener =>
        {
            opener.doortransition = doorTransition;
            opener.doorSound.audioClip = place.DoorSound;
            opener.virtualCamera = doorCamera;
        });

    /// <summary>Adds the animations of a door.</summary>
    static Animator AddDoorAnimator(AuctionPlace place, ModelView door, StorageUnitLight light)
    {
        return door.Object.Add<Animator>()
            .AddState(new("shut") { OnEntered = () => MoveDoor(openFraction: 0) })
            .AddState(new("opening", OpenSeconds)
            {
                OnEntered = StartOpening,
                ShowAtProgress = progress => MoveDoor(place.HasLockedDoors ? GetOpenFraction(progress) : Ease.QuadOut.GetProgress(progress)),
                NextStateName = AuctionDoor.OPEN_STATE_NAME,
            })
            .AddState(new(AuctionDoor.OPEN_STATE_NAME) { OnEntered = FinishOpening })
            .AddState(new("shutting", ShutSeconds)
            {
                ShowAtProgress = progress => MoveDoor(1 - Ease.QuadIn.GetProgress(progress)),
                NextStateName = "shut",
            })
            .AddTransition("shut", "opening", MustBeOpen)
            .AddTransition("opening", "shut", MustBeShut)
            .AddTransition(AuctionDoor.OPEN_STATE_NAME, "shutting", MustBeShut);

        void MoveDoor(float openFraction) => place.MoveDoor(door, openFraction);

        // doors without a lock open so fast that the bulb would come on late
        void StartOpening()
        {
            light.DarkenUnitWhileDoorOpens();
            if (!place.HasLockedDoors)
                light.SwitchBulbOn();
        }

        void FinishOpening()
        {
            MoveDoor(openFraction: 1);
            if (place.HasLockedDoors)
                light.SwitchBulbOn();
        }
    }

    /// <summary>Returns whether the door's transition has last told the door to open, and not to shut.</summary>
    static bool MustBeOpen(Animator doorAnimator) => doorAnimator.GetBool("enable");

    static bool MustBeShut(Animator doorAnimator) => !MustBeOpen(doorAnimator);

    /// <summary>
    /// Returns how far a locked door is open at a moment of its animation: 0 is shut, 1 is open. It comes ajar, while its lock falls to the ground, and then swings
    /// open as slowly as a heavy door.
    /// </summary>
    static float GetOpenFraction(float progress)
    {
        const float ajar = DoorAnimations.AjarFraction;
        if (progress < AjarProgress)
            return ajar * Ease.SineInOut.GetProgress(progress / AjarProgress);

        var swingProgress = (progress - AjarProgress) / (1 - AjarProgress);
        return ajar + (1 - ajar) * Ease.SineInOut.GetProgress(swingProgress);
    }
}
