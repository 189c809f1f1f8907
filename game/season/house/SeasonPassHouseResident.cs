namespace Vantor.UI;

/// <summary>A character who lives in a room of the season's house and reads, dances or waters flowers there.</summary>
public sealed class SeasonPassHouseResident : Component
{
    const float ResidentHeight = 108, MoveInSeconds = 0.5f;

    /// <summary>The activities of the residents: their mood, the object in their hands, and how they move.</summary>
    static readonly (string Mood, string? Thing, float Sway, float Hop, Vector2 Hand)[] activities =
    [
        ("thoughtful", "season_book", 1.5f, 0, new(0, -6)),
        ("happy", null, 7, 5, default),
        ("neutral", "season_watering_can", 4, 0, new(24, -8)),
    ];

    /// <summary>
    /// Names of the pictures of all characters who can live in a room. Jarrod is excluded: his picture shows a hammer in his hand, where residents hold a book
    /// or a watering can.
    /// </summary>
    static readonly string[] residentPictures = [.. Enum.GetValues<CharacterType>().Where(static one => one is not (CharacterType.NONE or CharacterType.JARROD))
        .Select(static one => $"character_{one.ToString().ToLowerInvariant()}").Where(static one => Icons.HasPortrait($"{one}-neutral-lodger"))];

    Image bodyImage = null!, heldObjectImage = null!;
    float swayAngle, jumpHeight, phase;

    public static SeasonPassHouseResident Build(SceneObject parent)
    {
        var residentObject = parent.AddChild("lodger").PinAt(Anchor.Bottom, size: new(ResidentHeight * 0.68f, ResidentHeight), offset: new(0, 4));
        residentObject.Add<CachedUiLayer>();
        residentObject.SetActive(false);
        return residentObject.Add<SeasonPassHouseResident>(resident =>
        {
            resident.bodyImage = residentObject.AddEmptyPicture(ResidentHeight);
            resident.bodyImage.FillParent();
            resident.heldObjectImage = residentObject.AddEmptyPicture(40);
            resident.heldObjectImage.PinAt(Anchor.Centre, size: new(40));
        });
    }

    /// <param name="roomNumber">The number of the room, which decides which character lives there.</param>
    /// <param name="isAnimated">True if the resident should visibly enter the room.</param>
    public void MoveIn(int roomNumber, bool isAnimated)
    {
        if (Object.IsActiveSelf)
            return;

        var (mood, objectName, sway, hop, hand) = activities[(roomNumber * 7 + roomNumber / 3) % activities.Length];
        swayAngle = sway;
        jumpHeight = hop;
        phase = roomNumber * 1.7f;

        // multiplies the room number by 11, so that neighbouring rooms have different residents
        bodyImage.Picture = Icons.GetPortrait($"{residentPictures[roomNumber * 11 % residentPictures.Length]}-{mood}-lodger");
        heldObjectImage.Object.SetActive(objectName is not null);
        if (objectName is not null)
        {
            heldObjectImage.Picture = Icons.GetPortrait(objectName);
            heldObjectImage.Rect.AnchoredPosition = hand;
        }

        Object.SetActive(true);
        Object.LocalScale = isAnimated ? new(0.2f) : Vector3.One;
        if (isAnimated)
            Object.TweenScale(Vector3.One, MoveInSeconds, Ease.BackOut, 0.35f);
    }

    public void UpdateAnimation(float animationSeconds)
    {
        var movement = MathF.Sin(animationSeconds * (jumpHeight > 0 ? 5 : 1.6f) + phase);
        Object.LocalEulerAngles = new(0, 0, movement * swayAngle);
        if (jumpHeight > 0)
            Rect.AnchoredPosition = new(0, 4 + MathF.Abs(movement) * jumpHeight);
    }
}
