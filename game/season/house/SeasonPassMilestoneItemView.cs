namespace Vantor.UI;

/// <summary>Base class for a floor of the season's house. Each floor shows one level of the season pass with its rewards.</summary>
public abstract class SeasonPassMilestoneItemViewBase : Component
{
    const float LightSeconds = 0.35f, ChainWidth = 5;

    static readonly BoxStyle
        darkStyle = BoxStyle.Plain with { FillColour = Colour.FromHex("0D1738C4") },
        chainStyle = new() { FillColour = Colour.FromHex("8C97AD"), BorderWidth = 1, BorderColour = Colour.FromHex("3A4254"), CornerRadius = 2 };

    public Image floorImage = null!;
    public AnchoredRect chain = null!;

    /// <summary>Dark layer over the floor's picture, which fades out when the floor is lit. This is faster than changing the tint of the picture.</summary>
    public CanvasGroup darkOverlay = null!;

    public SeasonPassMilestone seasonPassMilestone { get; protected set; } = null!;

    /// <summary>True if this floor of the season's house is lit, because the lantern that marks the player's progress has passed it.</summary>
    public bool isLit { get; private set; }

    protected abstract ReadOnlySpan<SeasonRewardCardView> RewardRooms { get; }

    public virtual void Initialize(SeasonPassMilestone milestone, int floorNumber, string houseId, Action<SeasonRewardCardView> onRoomTapped) =>
        seasonPassMilestone = milestone;

    /// <summary>Updates the rewards in all rooms of the floor.</summary>
    public void Refresh()
    {
        foreach (var room in RewardRooms)
            room.UpdateState(isLit);
    }

    /// <summary>Lights the floor or makes it dark.</summary>
    /// <param name="immediately">False if the light should fade.</param>
    public void SetLit(bool isLit, bool immediately)
    {
        // the light may still be fading, which only an immediate change interrupts
        var hasChanged = isLit != this.isLit;
        if (!hasChanged && !immediately)
            return;

        this.isLit = isLit;
        var darkness = isLit ? 0 : 1;
        World.Tweens.Kill(darkOverlay);
        if (immediately)
            darkOverlay.Alpha = darkness;
        else
            darkOverlay.TweenAlpha(darkness, LightSeconds);
        Refresh();
    }

    /// <summary>Sets how far the lantern's chain hangs down over this floor.</summary>
    /// <param name="fraction">0 if the chain ends above the floor, 1 if it crosses the whole floor.</param>
    public void SetChainLength(float fraction) => chain.SizeDelta = new(ChainWidth, Math.Clamp(fraction, 0, 1) * SeasonPassHouseSizes.FloorHeight);

    public void UpdateRoomAnimations(float animationSeconds)
    {
        foreach (var room in RewardRooms)
            room.UpdateAnimation(animationSeconds);
    }

    public SeasonRewardCardView? FindRewardRoom(bool isPremium)
    {
        foreach (var room in RewardRooms)
            if (room.isPremium == isPremium)
                return room;
        return null;
    }

    /// <summary>Builds a floor with its background. The type of the floor decides which rooms are added.</summary>
    /// <param name="addRooms">Adds the rooms to the floor, in front of its picture.</param>
    protected static T BuildFloor<T>(SceneObject parent, Action<T, SceneObject> addRooms) where T : SeasonPassMilestoneItemViewBase, new()
    {
        var floor = parent.AddChild("floor").PinAt(Anchor.Top, size: SeasonPassHouseSizes.FloorSize);
        floor.Add<CachedUiLayer>();
        return floor.Add<T>(view =>
        {
            view.BuildBackground(floor);
            addRooms(view, floor);
        });
    }

    /// <summary>Builds the floor's picture, the dark layer over it, and the lantern's chain.</summary>
    void BuildBackground(SceneObject floor)
    {
        floorImage = floor.AddEmptyPicture(SeasonPassHouseSizes.FloorSize);
        floorImage.FillParent();
        floorImage.Style = PictureStyle.Stretch;
        floorImage.Object.Add<CachedUiLayer>();

        var overlay = floor.AddChild("night").FillParent();
        overlay.Add<CachedUiLayer>();
        overlay.AddBackground(darkStyle);
        darkOverlay = overlay.Add<CanvasGroup>(static group => group.CatchesTouches = false);

        // the chain has no height until SetChainLength is called
        chain = floor.AddChild("chain").PinAt(Anchor.Top, size: new(ChainWidth, 0)).Rect!;
        chain.Object.AddBackground(chainStyle);
    }
}

/// <summary>
/// A floor of the house that shows the season pass. Each level except the last has such a floor, with one room for the free reward and one for the premium
/// reward.
/// </summary>
public sealed class SeasonPassMilestoneItemView : SeasonPassMilestoneItemViewBase
{
    /// <summary>Number of different floor pictures. Further floors use the same pictures again.</summary>
    const int FloorPictureCount = 5;

    public static readonly PooledTemplate<SeasonPassMilestoneItemViewBase> FloorTemplate = new("floor",
        static parent => BuildFloor<SeasonPassMilestoneItemView>(parent, static (view, floor) => view.BuildRoomsAndSign(floor)));

    /// <summary>The room with the free reward on the left, and the one with the premium reward on the right.</summary>
    SeasonRewardCardView[] rewardRooms = [];
    Text floorNumberText = null!;

    protected override ReadOnlySpan<SeasonRewardCardView> RewardRooms => rewardRooms;

    void BuildRoomsAndSign(SceneObject floor)
    {
        const float distance = SeasonPassHouseSizes.RoomDistanceFromCentre;
        rewardRooms =
        [
            SeasonRewardCardView.Build(floor, "free", position: new(-distance, 4), SeasonPassHouseSizes.RoomSize),
            SeasonRewardCardView.Build(floor, "pass", position: new(distance, 4), SeasonPassHouseSizes.RoomSize),
        ];

        // the sign with the floor's number is at the outer wall, where the lantern doesn't cover it
        var sign = floor.AddChild("number").PinAt(Anchor.Left, size: new(40, 32), offset: new(2, 40));
        sign.AddBackground(Theme.Pill with { CornerRadius = 12 });
        floorNumberText = sign.AddEmptyText(Theme.TextOnGlass);
        floorNumberText.FillParent();
    }

    public override void Initialize(SeasonPassMilestone milestone, int floorNumber, string houseId, Action<SeasonRewardCardView> onRoomTapped)
    {
        base.Initialize(milestone, floorNumber, houseId, onRoomTapped);
        floorNumberText.Content = $"{floorNumber}";

        // the house "season_attic" has the floor pictures "season_floor_attic_1-room" to "season_floor_attic_5-room"
        var pictureNumber = (milestone.level - 1) % FloorPictureCount + 1;
        var pictureName = houseId.Replace("season_", "season_floor_");
        floorImage.Picture = Icons.GetModelPicture($"{pictureName}_{pictureNumber}-room");

        var (freeRoom, premiumRoom) = (rewardRooms[0], rewardRooms[1]);
        freeRoom.Fill(milestone, isPremium: false, onRoomTapped);
        premiumRoom.Fill(milestone, isPremium: true, onRoomTapped);
    }
}

/// <summary>The cellar below the last floor, which contains the final reward of the season.</summary>
public sealed class SeasonPassLastMilestoneItemView : SeasonPassMilestoneItemViewBase
{
    const float GiftSize = 96;

    public static readonly PooledTemplate<SeasonPassMilestoneItemViewBase> CellarTemplate = new("cellar",
        static parent => BuildFloor<SeasonPassLastMilestoneItemView>(parent, static (view, floor) => view.BuildRoom(floor)));

    SeasonRewardCardView[] rewardRooms = [];

    protected override ReadOnlySpan<SeasonRewardCardView> RewardRooms => rewardRooms;

    /// <summary>Builds a single room, which is almost as large as the cellar.</summary>
    void BuildRoom(SceneObject floor)
    {
        var roomSize = SeasonPassHouseSizes.FloorSize - new Vector2(80, 20);
        rewardRooms = [SeasonRewardCardView.Build(floor, "pass", position: default, roomSize, GiftSize)];
    }

    public override void Initialize(SeasonPassMilestone milestone, int floorNumber, string houseId, Action<SeasonRewardCardView> onRoomTapped)
    {
        base.Initialize(milestone, floorNumber, houseId, onRoomTapped);
        floorImage.Picture = Icons.GetModelPicture($"{houseId.Replace("season_", "season_cellar_")}-room");
        rewardRooms[0].Fill(milestone, isPremium: true, onRoomTapped);
    }
}
