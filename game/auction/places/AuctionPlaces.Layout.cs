namespace Vantor;

static partial class AuctionPlaces
{
    const float JerkUntil = 0.12f, BreathUntil = 0.42f, OpenSeconds = 1.1f;

    /// <summary>Builds a place with all its units shut, and lights it.</summary>
    public static List<AuctionSpaceView> Build(AuctionPlace place)
    {
        var room = new SceneObject(place.Id);
        room.Add<Air>(air => air.Lighting = place.Lighting);
        room.Add<ModelView>(view => view.ModelName = place.Id);
        var opening = new SceneObject("opening camera");
        opening.Add<VirtualCamera>(static camera =>
        {
            camera.FieldOfView = 40;
            camera.Near = 0.2f;
        });
        // a narrow screen shows as much from further away
        var (from, at, screen) = (place.FirstSight.From, place.FirstSight.At, World.Current.Ui.ScreenSize);
        LookFrom(opening, (at + (from - at) * MathF.Max(1, 16f / 9 * screen.Y / screen.X)) * place.Scale, at * place.Scale);
        Array.ForEach(place.Beams, beam => AddBeam(room, beam));
        if (place.Seats is not { } seats)
            return [.. Enumerable.Range(0, place.Units).Select(unit => BuildSpace(place, new SceneObject($"space {unit + 1}") { LocalPosition = new((unit - place.Units / 2) * place.Pitch, 0, 0) }))];
        return [.. seats.Select((seat, index) =>
        {
            var space = BuildSpace(place, new SceneObject($"space {index + 1}") { LocalPosition = new(seat.X, 0, 0) });
            space.Object.LocalScale = new(seat.Scale);
            return space;
        })];
    }

    static void AddBeam(SceneObject room, AuctionPlace.Beam beam)
    {
        var (way, home) = (beam.To - beam.From, new SceneObject("beam", room) { LocalPosition = beam.From, LocalScale = new(beam.Radius, Vector3.Distance(beam.From, beam.To) / LightBeam.Length, beam.Radius) });
        home.LocalRotation = Maths.LookAlong(way) * Quaternion.CreateFromAxisAngle(Vector3.UnitX, -MathF.PI / 2);
        home.Add<LightBeam>(one =>
        {
            one.Tone = beam.Tone;
            one.Strength = beam.Strength;
        });
    }

    static AuctionSpaceView BuildSpace(AuctionPlace place, SceneObject space)
    {
        new SceneObject("floor", space) { Layer = (int)LayerType.AUCTION_SPACE }.Add<BoxCollider>(floor =>
        {
            floor.Size = place.Room;
            floor.Centre = new(0, place.Room.Y / 2, -0.35f - place.Room.Z / 2);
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
        var camera = eye.Add<VirtualCamera>(static camera => Set(camera, 2, 1.4f));
        var doorCamera = new SceneObject("door camera", eye);
        var doorView = doorCamera.Add<VirtualCamera>(static camera => Set(camera, 5, 1.4f));
        var light = new SceneObject("light", space) { LocalPosition = new(0, place.Room.Y - 0.7f, -2.4f * place.Scale) }.Add<UnitLight>(one => one.Place = place);
        var (door, height) = BuildDoor(place, space, doorView, light);
        var flight = new SceneObject("flight", space);
        var flightParent = new SceneObject("flight parent", flight);
        var flightCamera = new SceneObject("flight camera", flightParent);
        flightCamera.Add<VirtualCamera>(static camera => Set(camera, 9, 0.5f));
        var animator = flight.Add<Animator>();
        CameraFlights.AddTo(animator, flightCamera, focalPoint, place.Scale);
        var view = space.Add<AuctionSpaceView>(view =>
        {
            view.thisCamera = camera;
            view.focalPoint = focalPoint;
            view.doorFeedbacks = door;
            view.doorFeedbackTime = place.HasLocks ? 2.2f : 1.2f;
            view.doorSound.audioClip = place.DoorSound;
            view.cameraAnimator = animator;
            view.cameraAnimations = CameraFlights.Names.Index().ToDictionary(static flight => flight.Index + 1, static flight => flight.Item);
            view.animationCameraParent = flightParent;
            view.animationCamera = flightCamera;
            view.autoFixPositionOffset = new(0, 1.02f * place.Scale + 0.4f * (place.Scale - 1), -1.1f + 3 * (place.Scale - 1));
        });
        eye.Position = flightParent.Position;
        eye.Rotation = Maths.LookAlong(focalPoint.Position - eye.Position);
        LookFrom(doorCamera, space.Position + new Vector3(0.9f, 1.75f, 5.7f) * place.Scale, space.Position + new Vector3(0, height + 0.1f, 0));
        eye.Add<AuctionInspectCameraController>(look =>
        {
            look.cameraFocalPoint = focalPoint;
            look.cameraOrigin = eye;
            look.minZoomDistance *= place.Scale;
            look.maxZoomDistance *= place.Scale;
        });
        return view;
    }

    static void Set(VirtualCamera camera, int priority, float blend)
    {
        camera.Priority = priority;
        camera.BlendTime = blend;
        camera.FieldOfView = 44;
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
            .Add(new("shut") { Entered = () => place.MoveDoor(leaf, 0) })
            .Add(new("opening", OpenSeconds) { Entered = light.GoDark, Show = share => place.MoveDoor(leaf, ShareOfOpening(share)), Next = "open" })
            .Add(new("open") { Entered = light.FlickerOn })
            .Change("shut", "opening", static one => one.GetBool("enable"))
            .Change(null, "shut", static one => !one.GetBool("enable"));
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
            door.lockAnimators = LockOpenings.Build(locks, at.Y, opening);
            door.lockTransition = lockTransition;
            door.doorTransition = doorTransition;
            // nobody looks at a door whose lock has gone
            door.lockObjects = [locks, lockCamera.Object];
        });
        return (space.Add<FeedbacksSystem>(feedbacks => feedbacks.Add(new BaseTransitionFeedback { transition = lockTransition })), at.Y);
    }

    /// <summary>A jerk by a hand's width, a breath's pause, and then it flies open.</summary>
    static float ShareOfOpening(float time) => time switch
    {
        < JerkUntil => 0.07f * Ease.BackOut.At(time / JerkUntil),
        < BreathUntil => 0.07f,
        _ => 0.07f + 0.93f * Ease.BackOut.At((time - BreathUntil) / (1 - BreathUntil)),
    };
}
