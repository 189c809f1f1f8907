namespace Vantor;

static partial class AuctionPlaces
{
    /// <summary>The field of view inside a storage unit, in degrees. It is wide, so that the small room surrounds the player.</summary>
    const float InsideView = 50;

    /// <summary>The field of view of the camera that shows a door, in degrees.</summary>
    const float DoorView = 44;

    /// <summary>The name of the model that covers a storage unit from outside, to keep the daylight out.</summary>
    public const string LidModel = "unit_lid";

    const float JerkUntil = 0.12f, BreathUntil = 0.42f, OpenSeconds = 1.1f, ShutSeconds = 0.3f;

    /// <summary>Builds a place with its lighting and its storage units, whose doors are shut. Returns the units.</summary>
    public static List<AuctionSpaceView> Build(AuctionPlace place)
    {
        var root = new SceneObject(place.Id);
        root.Add<SceneLighting>(lighting => lighting.Lighting = place.Lighting);
        AddModel(root, place.Id);
        // the roofs and the background cast no shadow, because it would darken the items inside the storage units
        AddModel(new SceneObject("backdrop", root), $"{place.Id}_backdrop", castsShadow: false);
        var opening = new SceneObject("opening camera");
        opening.Add<VirtualCamera>(static camera =>
        {
            camera.FieldOfView = 40;
            camera.Near = 0.2f;
        });
        // moves the camera back on a narrow screen, so that it shows the same part of the place
        var ((from, target), screen) = (place.OpeningView, World.Current.Ui.ScreenSize);
        LookFrom(opening, (target + (from - target) * MathF.Max(1, 16f / 9 * screen.Y / screen.X)) * place.Scale, target * place.Scale);
        Array.ForEach(place.Beams, beam => AddBeam(root, beam));
        // covers the space beside the outermost units as well, so that no daylight comes in from there
        if (place.IndoorLighting is not null)
            foreach (var side in (ReadOnlySpan<int>)[-1, place.Units])
                AddModel(new SceneObject("lid", root)
                {
                    LocalPosition = new((side - place.Units / 2) * place.UnitDistance, 0, 0),
                    LocalScale = new(place.Scale),
                }, LidModel);
        var unitPositions = place.UnitPositions ?? [.. Enumerable.Range(0, place.Units).Select(unit => ((unit - place.Units / 2) * place.UnitDistance, 1f))];
        return [.. unitPositions.Select((position, index) =>
        {
            var space = new SceneObject($"space {index + 1}") { LocalPosition = new(position.X, 0, 0) };
            AddModel(space, $"{place.Id}_{index + 1}");
            var view = BuildSpace(place, space);
            space.LocalScale = new(position.Scale);
            return view;
        })];
    }

    static void AddModel(SceneObject parent, string model, bool castsShadow = true)
    {
        if (ModelLibrary.Content.Exists(model))
            parent.Add<ModelView>(view =>
            {
                view.ModelName = model;
                view.CastsShadow = castsShadow;
            });
    }

    static void AddBeam(SceneObject parent, AuctionPlace.Beam beam)
    {
        var (direction, cone) = (beam.To - beam.From, new SceneObject("beam", parent)
        {
            LocalPosition = beam.From,
            LocalScale = new(beam.Radius, Vector3.Distance(beam.From, beam.To) / LightBeam.Length, beam.Radius),
        });
        cone.LocalRotation = Maths.LookAlong(direction) * Quaternion.CreateFromAxisAngle(Vector3.UnitX, -MathF.PI / 2);
        cone.Add<LightBeam>(lightBeam =>
        {
            lightBeam.ModelSkin = beam.Tone;
            lightBeam.Strength = beam.Strength;
        });
    }

    static AuctionSpaceView BuildSpace(AuctionPlace place, SceneObject space)
    {
        new SceneObject("floor", space) { Layer = (int)LayerType.AUCTION_SPACE }.Add<BoxCollider>(floor =>
        {
            floor.Size = place.ItemArea;
            floor.Centre = new(0, place.ItemArea.Y / 2, -0.35f - place.ItemArea.Z / 2);
        });
        if (place.DoorLamps > 0)
            new SceneObject("door lamp", space) { LocalPosition = new(0, 3, 1.5f) }.Add<Lamp>(lamp =>
            {
                lamp.Strength = place.DoorLamps;
                lamp.Reach = 6.5f;
            });
        var focalPoint = new SceneObject("focal point", space) { LocalPosition = new Vector3(0, 0.55f, -2.1f) * place.Scale };
        var inspectionCamera = new SceneObject("inspection camera", space);
        inspectionCamera.ActiveSelf = false;
        var camera = inspectionCamera.Add<WideCamera>(static camera => Set(camera, 2, 1.4f, InsideView));
        var doorCamera = new SceneObject("door camera", inspectionCamera);
        var doorView = doorCamera.Add<VirtualCamera>(static camera => Set(camera, 5, 1.4f, DoorView));
        var flight = new SceneObject("flight", space);
        var flightParent = new SceneObject("flight parent", flight);
        var flightCamera = new SceneObject("flight camera", flightParent);
        var flightView = flightCamera.Add<VirtualCamera>(static camera => Set(camera, 9, 0.5f, InsideView));
        var light = new SceneObject("light", space) { LocalPosition = place.BulbPosition }.Add<UnitLight>(unitLight =>
        {
            unitLight.Place = place;
            unitLight.InsideCameras = [camera, flightView];
        });
        var (door, height) = BuildDoor(place, space, doorView, light);
        var animator = flight.Add<Animator>();
        CameraFlightAnimations.AddTo(animator, flightCamera, focalPoint, place.Scale, place.Opening.Y);
        var view = space.Add<AuctionSpaceView>(view =>
        {
            view.thisCamera = camera;
            view.focalPoint = focalPoint;
            view.doorCamera = doorCamera;
            view.doorFeedbacks = door;
            view.doorFeedbackTime = place.HasLocks ? 2.2f : 1.2f;
            view.doorSound.audioClip = place.DoorSound;
            view.cameraAnimator = animator;
            view.cameraAnimations = CameraFlightAnimations.Names.Index().ToDictionary(static flight => flight.Index + 1, static flight => flight.Item);
            view.animationCameraParent = flightParent;
            view.animationCamera = flightCamera;
            view.autoFixPositionOffset = new(0, 1.02f * place.Scale + 0.4f * (place.Scale - 1), -1.1f + 3 * (place.Scale - 1));
        });
        inspectionCamera.Position = flightParent.Position;
        inspectionCamera.Rotation = Maths.LookAlong(focalPoint.Position - inspectionCamera.Position);
        LookFrom(doorCamera, space.Position + new Vector3(0.9f, 1.45f, 4.8f) * place.Scale,
            space.Position + new Vector3(0, height * 0.5f + 0.62f * place.Scale, 0));
        view.StoreDoorView();
        inspectionCamera.Add<AuctionInspectCameraController>(controller =>
        {
            controller.cameraFocalPoint = focalPoint;
            controller.cameraOrigin = inspectionCamera;
            controller.minZoomDistance *= place.Scale;
            controller.maxZoomDistance *= place.Scale;
            controller.ceiling = place.ItemArea.Y - 0.15f;
        });
        return view;
    }

    static void Set(VirtualCamera camera, int priority, float blendSeconds, float fieldOfView)
    {
        camera.Priority = priority;
        camera.BlendTime = blendSeconds;
        camera.FieldOfView = fieldOfView;
        camera.Near = 0.1f;
    }

    static void LookFrom(SceneObject camera, Vector3 position, Vector3 target)
    {
        camera.Position = position;
        camera.Rotation = Maths.LookAlong(target - position);
    }

    static (FeedbacksSystem Opening, float LockHeight) BuildDoor(AuctionPlace place, SceneObject space, VirtualCamera lockCamera, UnitLight light)
    {
        var doorModel = new SceneObject("door", space).Add<ModelView>(view => view.ModelName = place.Door);
        var lockPosition = doorModel.GetPoint("lock")!.Value.Translation - doorModel.Object.Position;
        var animator = doorModel.Object.Add<Animator>()
            .AddState(new("shut") { Entered = () => place.MoveDoor(doorModel, 0) })
            .AddState(new("opening", OpenSeconds)
            {
                Entered = light.Darken,
                ShowAt = progress => place.MoveDoor(doorModel, GetDoorPosition(progress)),
                Next = AuctionDoor.OPEN_STATE_NAME,
            })
            .AddState(new(AuctionDoor.OPEN_STATE_NAME)
            {
                Entered = () =>
                {
                    place.MoveDoor(doorModel, 1);
                    light.FlickerOn();
                },
            })
            .AddState(new("shutting", ShutSeconds) { ShowAt = progress => place.MoveDoor(doorModel, 1 - Ease.QuadIn.At(progress)), Next = "shut" })
            .AddTransition("shut", "opening", static self => self.GetBool("enable"))
            .AddTransition("opening", "shut", static self => !self.GetBool("enable"))
            .AddTransition(AuctionDoor.OPEN_STATE_NAME, "shutting", static self => !self.GetBool("enable"));
        var doorTransition = doorModel.Object.Add<AnimatorTransition>(created =>
        {
            created.myAnimator = animator;
            created.hasEntered = false;
        });
        if (!place.HasLocks)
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
            door.lockAnimators = PadlockAnimations.Build(locks, lockPosition.Y, opening);
            door.lockTransition = lockTransition;
            door.doorTransition = doorTransition;
            // the camera that looks at the lock is switched off together with the lock
            door.lockObjects = [locks, lockCamera.Object];
        });
        return (space.Add<FeedbacksSystem>(feedbacks => feedbacks.Add(new BaseTransitionFeedback { transition = lockTransition })), lockPosition.Y);
    }

    /// <summary>Returns how far a door is open at a moment of its animation, from 0 to 1. It jerks open a little, waits, and then flies open.</summary>
    static float GetDoorPosition(float progress) => progress switch
    {
        < JerkUntil => 0.07f * Ease.BackOut.At(progress / JerkUntil),
        < BreathUntil => 0.07f,
        _ => 0.07f + 0.93f * Ease.BackOut.At((progress - BreathUntil) / (1 - BreathUntil)),
    };
}
