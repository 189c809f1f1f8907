namespace Vantor.UI;

/// <summary>A character who lives in a room of the season's house and reads, dances or waters flowers there.</summary>
public sealed class SeasonPassHouseResident : Component
{
    const float ResidentHeight = 108, DistanceFromFloor = 4;

    /// <summary>A new resident enters the room when the icons of the collected reward leave it.</summary>
    const float MoveInDelaySeconds = 0.4f, MoveInSeconds = 1.2f, GreetingSeconds = 1;

    /// <summary>How far a resident walks with one step, and how much the body rises with it.</summary>
    const float StepLength = 24, StepHeight = 3;

    static readonly Activity[] activities =
    [
        new("thoughtful", HeldObjectName: "season_book", SwayAngle: 3, JumpHeight: 0, HandPosition: new(0, -6)),
        new("happy", HeldObjectName: null, SwayAngle: 7, JumpHeight: 5, HandPosition: default),
        new("neutral", HeldObjectName: "season_watering_can", SwayAngle: 4, JumpHeight: 0, HandPosition: new(24, -8)),
    ];

    /// <summary>
    /// Names of the pictures of all characters who can live in a room. Jarrod is excluded: his picture shows a hammer in his hand, where residents hold a book
    /// or a watering can. Cristopher and Javier are excluded, too, because their white clothes can't be seen in front of the white walls.
    /// </summary>
    static readonly string[] residentPictures =
    [
        .. Enum.GetValues<CharacterType>()
            .Where(static character => character is not (CharacterType.NONE or CharacterType.JARROD or CharacterType.CRISTOPHER or CharacterType.JAVIER))
            .Select(static character => $"character_{character.ToString().ToLowerInvariant()}")
            .Where(static pictureName => Icons.HasModelPicture($"{pictureName}-neutral-lodger")),
    ];

    Image bodyImage = null!, heldObjectImage = null!;
    Activity activity;

    /// <summary>Shifts the resident's movement, so that the residents don't all move in the same rhythm.</summary>
    float phase;

    /// <summary>How far a new resident still has to walk to the middle of the room. Negative for a resident who comes from the right.</summary>
    float distanceToPlace;

    /// <summary>How high a new resident jumps at the moment to greet the player.</summary>
    float greetingHeight;

    Picture? activityPicture, greetingPicture, stridingPicture, standingPicture;

    public static SeasonPassHouseResident Build(SceneObject parent)
    {
        const float residentWidth = ResidentHeight * 0.68f, heldObjectSize = 40;

        // hides a new resident who is still outside the room
        var interior = parent.AddChild("interior").FillParent();
        interior.Add<ClipMask>();
        var residentObject = interior.AddChild("lodger")
            .PinAt(Anchor.Bottom, size: new(residentWidth, ResidentHeight), offset: new(0, DistanceFromFloor));
        residentObject.Add<CachedUiLayer>();
        residentObject.SetActive(false);
        return residentObject.Add<SeasonPassHouseResident>(resident =>
        {
            resident.bodyImage = residentObject.AddEmptyPicture(ResidentHeight);
            resident.bodyImage.FillParent();
            resident.heldObjectImage = residentObject.AddEmptyPicture(heldObjectSize);
            resident.heldObjectImage.PinAt(Anchor.Centre, size: new(heldObjectSize));
        });
    }

    /// <summary>Shows the resident of a room. Does nothing if the resident is visible already.</summary>
    /// <param name="roomNumber">The number of the room, which decides which character lives there.</param>
    /// <param name="isAnimated">True if the resident should walk in.</param>
    /// <param name="comesFromRight">True if the middle of the house, from which the resident comes, is at the right of the room.</param>
    public void MoveIn(int roomNumber, bool isAnimated, bool comesFromRight)
    {
        var hasMovedIn = Object.IsActiveSelf;
        if (hasMovedIn)
            return;

        ChooseResident(roomNumber);

        // the distance from the middle of the room at which its edge just hides the resident
        World.Tweens.Kill(this);
        var distanceFromDoor = (Object.Parent!.Rect!.Width + Rect.Width) / 2;
        var startDistance = comesFromRight ? -distanceFromDoor : distanceFromDoor;
        distanceToPlace = isAnimated ? startDistance : 0;

        // this object may have shown a dancer before, in the middle of a jump
        ShowAtHeight(0);
        Object.SetActive(true);

        if (isAnimated)
            WalkIn(comesFromRight);
        else
            StartActivity();
    }

    /// <summary>Lets the resident walk to the middle of the room, greet the player, and then begin with the usual activity.</summary>
    void WalkIn(bool comesFromRight)
    {
        heldObjectImage.Object.SetActive(false);

        // in the pictures, the resident walks to the left
        bodyImage.Object.LocalScale = new(comesFromRight ? 1 : -1, 1, 1);
        this.TweenValue(() => distanceToPlace, to: 0, WalkTo, MoveInSeconds, Ease.Linear, MoveInDelaySeconds).OnEnd = Greet;
    }

    void WalkTo(float distance)
    {
        distanceToPlace = distance;

        // the legs are apart in every second picture
        var isStriding = (int)(MathF.Abs(distance) / StepLength * 2) % 2 == 1;
        bodyImage.Picture = isStriding ? stridingPicture : standingPicture;
    }

    void Greet()
    {
        bodyImage.Object.LocalScale = Vector3.One;
        bodyImage.Picture = greetingPicture;
        const int hopCount = 2;
        const float hopHeight = 5;
        this.TweenValue(static () => 0, hopCount, hops => greetingHeight = hopHeight * Maths.GetHopHeight(hops), GreetingSeconds, Ease.Linear)
            .OnEnd = StartActivity;
    }

    /// <summary>Lets the resident read, dance or water flowers.</summary>
    void StartActivity()
    {
        greetingHeight = 0;
        bodyImage.Object.LocalScale = Vector3.One;
        bodyImage.Picture = activityPicture;
        heldObjectImage.Object.SetActive(activity.HeldObjectName is not null);
    }

    void ShowAtHeight(float height) => Rect.AnchoredPosition = new(-distanceToPlace, DistanceFromFloor + height);

    /// <summary>Chooses a character and an activity by the room's number, so that a room always has the same resident.</summary>
    void ChooseResident(int roomNumber)
    {
        // the factors have no meaning of their own. They let neighbouring rooms differ in character, activity and rhythm. If the number of characters were a
        // multiple of the first factor, only a few of them would appear
        var characterIndex = roomNumber * 13 % residentPictures.Length;
        var activityIndex = (roomNumber * 7 + roomNumber / 3) % activities.Length;
        phase = roomNumber * 1.7f;

        activity = activities[activityIndex];
        var character = residentPictures[characterIndex];
        activityPicture = Icons.GetModelPicture($"{character}-{activity.Mood}-lodger");
        greetingPicture = Icons.GetModelPicture($"{character}-happy-lodger");
        stridingPicture = Icons.GetModelPicture($"{character}-act_stride-lodger_side");
        standingPicture = Icons.GetModelPicture($"{character}-neutral-lodger_side");
        if (activity.HeldObjectName is not null)
        {
            heldObjectImage.Picture = Icons.GetModelPicture(activity.HeldObjectName);
            heldObjectImage.Rect.AnchoredPosition = activity.HandPosition;
        }
    }

    /// <summary>Lets the resident breathe and sway from side to side. A dancing resident also jumps. A new resident walks in first.</summary>
    public void UpdateAnimation(float animationSeconds)
    {
        var isWalking = distanceToPlace != 0;
        if (isWalking)
        {
            Object.LocalRotation = Quaternion.Identity;
            Object.LocalScale = Vector3.One;
            ShowAtHeight(StepHeight * MathF.Abs(MathF.Sin(distanceToPlace / StepLength * MathF.PI)));
            return;
        }

        var isDancing = activity.JumpHeight > 0;
        var speed = isDancing ? 5 : 1.6f;

        // from -1, where the resident leans to one side, to 1, where it leans to the other side
        var sway = MathF.Sin(animationSeconds * speed + phase);
        Object.LocalEulerAngles = new(0, 0, sway * activity.SwayAngle);
        ShowAtHeight(MathF.Abs(sway) * activity.JumpHeight + greetingHeight);

        // the feet stay on the floor, while the body becomes a little taller with each breath
        const float breathsPerSecond = 0.45f, growth = 0.02f;
        var breath = MathF.Sin((animationSeconds * breathsPerSecond + phase) * MathF.Tau);
        Object.LocalScale = new(1 - breath * growth / 2, 1 + breath * growth, 1);
    }

    /// <summary>What a resident does: the mood, the object in the resident's hands, and the movement.</summary>
    /// <param name="SwayAngle">The largest angle to each side, in degrees.</param>
    readonly record struct Activity(string Mood, string? HeldObjectName, float SwayAngle, float JumpHeight, Vector2 HandPosition);
}
