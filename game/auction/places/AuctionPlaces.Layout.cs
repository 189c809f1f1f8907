namespace Vantor;

static partial class AuctionPlaces
{
    /// <summary>The fields of view in degrees. Inside a unit the view is wide, so that the small room surrounds the player.</summary>
    const float InsideView = 50, DoorView = 44;

    /// <summary>The model of a lid that keeps the daylight out of a unit.</summary>
    public const string LidModel = "unit_lid";

    const float JerkUntil = 0.12f, BreathUntil = 0.42f, OpenSeconds = 1.1f, ShutSeconds = 0.3f;

    /// <summary>Builds a place with its lighting and its units, all of them shut. Returns the units.</summary>
    public static List<AuctionSpaceView> Build(AuctionPlace place)
    {
        var room = new SceneObject(place.Id);
        room.Add<SceneLighting>(air => air.Lighting = place.Lighting);
        AddModel(room, place.Id);
        // the roofs and the background cast no shadow: it would cover the items, whose own shadows come from the bulb
        AddModel(new SceneObject("backdrop", room), $"{place.Id}_backdrop", castsShadow: false);
        var opening = new SceneObject("opening camera");
        opening.Add<VirtualCamera>(static camera =>
        {
            camera.FieldOfView = 40;
            camera.Near = 0.2f;
        });
        // a narrow screen shows the same part of the place from further away
        var (from, at, screen) = (place.OpeningView.From, place.OpeningView.At, World.Current.Ui.ScreenSize);
        LookFrom(opening, (at + (from - at) * MathF.Max(1, 16f / 9 * screen.Y / screen.X)) * place.Scale, at * place.Scale);
        Array.ForEach(place.Beams, beam => AddBeam(room, beam));
        // lids beside the outermost units, so that no daylight comes in from there either
        if (place.IndoorLighting is not null)
            foreach (var side in (ReadOnlySpan<int>)[-1, place.Units])
                AddModel(new SceneObject("lid", room)
                {
                    LocalPosition = new((side - place.Units / 2) * place.UnitDistance, 0, 0),
                    LocalScale = new(place.Scale),
                }, LidModel);
        var seats = place.UnitPositions ?? [.. Enumerable.Range(0, place.Units).Select(unit => ((unit - place.Units / 2) * place.UnitDistance, 1f))];
        return [.. seats.Select((seat, index) =>
        {
            var space = new SceneObject($"space {index + 1}") { LocalPosition = new(seat.X, 0, 0) };
            AddModel(space, $"{place.Id}_{index + 1}");
            var view = BuildSpace(place, space);
            space.LocalScale = new(seat.Scale);
            return view;
        })];
    }

    static void AddModel(SceneObject home, string model, bool castsShadow = true)
    {
        if (ModelLibrary.Content.Exists(model))
            home.Add<ModelView>(view =>
            {
                view.ModelName = model;
                view.CastsShadow = castsShadow;
            });
    }

    static void AddBeam(SceneObject room, AuctionPlace.Beam beam)
    {
        var (way, home) = (beam.To - beam.From, new SceneObject("beam", room)
        {
            LocalPosition = beam.From,
            LocalScale = new(beam.Radius, Vector3.Distance(beam.From, beam.To) / LightBeam.Length, beam.Radius),
        });
        home.LocalRotation = Maths.LookAlong(way) * Quaternion.CreateFromAxisAngle(Vector3.UnitX, -MathF.PI / 2);
        home.Add<LightBeam>(one =>
        {
            one.ModelSkin = beam.Tone;
            one.Strength = beam.Strength;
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
        var eye = new SceneObject("inspection camera", space);
        eye.ActiveSelf = false;
        var camera = eye.Add<WideCamera>(static camera => Set(camera, 2, 1.4f, InsideView));
        var doorCamera = new SceneObject("door camera", eye);
        var doorView = doorCamera.Add<VirtualCamera>(static camera => Set(camera, 5, 1.4f, DoorView));
        var flight = new SceneObject("flight", space);
        var flightParent = new SceneObject("flight parent", flight);
        var flightCamera = new SceneObject("flight camera", flightParent);
        var flightView = flightCamera.Add<VirtualCamera>(static camera => Set(camera, 9, 0.5f, InsideView));
        var light = new SceneObject("light", space) { LocalPosition = place.BulbPosition }.Add<UnitLight>(one =>
        {
            one.Place = place;
            one.InsideCameras = [camera, flightView];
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
        eye.Position = flightParent.Position;
        eye.Rotation = Maths.LookAlong(focalPoint.Position - eye.Position);
        LookFrom(doorCamera, space.Position + new Vector3(0.9f, 1.45f, 4.8f) * place.Scale,
            space.Position + new Vector3(0, height * 0.5f + 0.62f * place.Scale, 0));
        view.StoreDoorView();
        eye.Add<AuctionInspectCameraController>(look =>
        {
            look.cameraFocalPoint = focalPoint;
            look.cameraOrigin = eye;
            look.minZoomDistance *= place.Scale;
            look.maxZoomDistance *= place.Scale;
            look.ceiling = place.ItemArea.Y - 0.15f;
        });
        return view;
    }

    static void Set(VirtualCamera camera, int priority, float blend, float fieldOfView)
    {
        camera.Priority = priority;
        camera.BlendTime = blend;
        camera.FieldOfView = fieldOfView;
        camera.Near = 0.1f;
    }

    static void LookFrom(SceneObject camera, Vector3 from, Vector3 at)
    {
        camera.Position = from;
        camera.Rotation = Maths.LookAlong(at - from);
    }

    static (FeedbacksSystem Opening, float LockHeight) BuildDoor(AuctionPlace place, SceneObject space, VirtualCamera lockCamera, UnitLight light)
    {
        var leaf = new SceneObject("door", space).Add<ModelView>(view => view.ModelName = place.Door);
        var at = leaf.GetPoint("lock")!.Value.Translation - leaf.Object.Position;
        var animator = leaf.Object.Add<Animator>()
            .AddState(new("shut") { Entered = () => place.MoveDoor(leaf, 0) })
            .AddState(new("opening", OpenSeconds)
            {
                Entered = light.Darken,
                ShowAt = share => place.MoveDoor(leaf, GetDoorPosition(share)),
                Next = AuctionDoor.OPEN_STATE_NAME,
            })
            .AddState(new(AuctionDoor.OPEN_STATE_NAME)
            {
                Entered = () =>
                {
                    place.MoveDoor(leaf, 1);
                    light.FlickerOn();
                },
            })
            .AddState(new("shutting", ShutSeconds) { ShowAt = share => place.MoveDoor(leaf, 1 - Ease.QuadIn.At(share)), Next = "shut" })
            .AddTransition("shut", "opening", static one => one.GetBool("enable"))
            .AddTransition("opening", "shut", static one => !one.GetBool("enable"))
            .AddTransition(AuctionDoor.OPEN_STATE_NAME, "shutting", static one => !one.GetBool("enable"));
        var doorTransition = leaf.Object.Add<AnimatorTransition>(one =>
        {
            one.myAnimator = animator;
            one.hasEntered = false;
        });
        if (!place.HasLocks)
        {
            leaf.Object.Add<AuctionDoor>(door =>
            {
                door.doorTransition = doorTransition;
                door.lockObjects = [lockCamera.Object];
            });
            return (space.Add<FeedbacksSystem>(feedbacks => feedbacks.Add(new BaseTransitionFeedback { transition = doorTransition })), at.Y);
        }
        var locks = new SceneObject("lock", space) { LocalPosition = at };
        var opening = locks.Add<AuctionLockAnimation>(one =>
        {
            one.doortransition = doorTransition;
            one.doorSound.audioClip = place.DoorSound;
            one.virtualCamera = lockCamera;
        });
        var lockTransition = locks.Add<AnimatorTransition>(static one => one.hasEntered = false);
        locks.Add<AuctionDoor>(door =>
        {
            door.lockAnimators = PadlockAnimations.Build(locks, at.Y, opening);
            door.lockTransition = lockTransition;
            door.doorTransition = doorTransition;
            // the camera that looks at the lock is switched off together with the lock
            door.lockObjects = [locks, lockCamera.Object];
        });
        return (space.Add<FeedbacksSystem>(feedbacks => feedbacks.Add(new BaseTransitionFeedback { transition = lockTransition })), at.Y);
    }

    /// <summary>Returns how far a door is open at a moment of its animation: it jerks open a little, waits, and then flies open.</summary>
    static float GetDoorPosition(float time) => time switch
    {
        < JerkUntil => 0.07f * Ease.BackOut.At(time / JerkUntil),
        < BreathUntil => 0.07f,
        _ => 0.07f + 0.93f * Ease.BackOut.At((time - BreathUntil) / (1 - BreathUntil)),
    };
}
