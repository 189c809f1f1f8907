namespace Vantor.UI;

/// <summary>Base class for a floor of the season's house. Each floor shows one level of the season pass with its rewards.</summary>
public abstract class SeasonPassMilestoneItemViewBase : Component
{
    static readonly BoxStyle darkness = BoxStyle.Plain with { Fill = Colour.FromHex("0D1738C4") };

    const float LightTime = 0.35f;

    const float ChainWidth = 5;

    public Image picture = null!;
    public Rect chain = null!;

    /// <summary>Dark layer over the floor's picture, which fades out when the floor is lit. This is faster than changing the tint of the picture.</summary>
    public CanvasGroup darkOverlay = null!;

    public SeasonPassMilestone seasonPassMilestone { get; protected set; } = null!;

    /// <summary>True if the floor is lit, because the lantern has passed it.</summary>
    public bool isBright { get; private set; }

    protected abstract ReadOnlySpan<SeasonRewardCardView> Rooms { get; }

    public virtual void Initialize(SeasonPassMilestone milestone, string house, Action<SeasonRewardCardView> onRoomTapped) => seasonPassMilestone = milestone;

    public void Refresh()
    {
        foreach (var room in Rooms)
            room.UpdateState(isBright);
    }

    public void SetBright(bool isLit, bool immediately)
    {
        if (isLit == this.isBright && !immediately)
            return;
        this.isBright = isLit;
        World.Tweens.Kill(darkOverlay);
        if (immediately)
            darkOverlay.Alpha = isLit ? 0 : 1;
        else
            darkOverlay.TweenAlpha(isLit ? 0 : 1, LightTime);
        Refresh();
    }

    /// <summary>Sets how far the lantern's chain hangs down over this floor.</summary>
    /// <param name="fraction">0 if the chain ends above the floor, 1 if it crosses the whole floor.</param>
    public void SetChainLength(float fraction) => chain.SizeDelta = new(ChainWidth, Math.Clamp(fraction, 0, 1) * SeasonHouseSizes.FloorHeight);

    public void Animate(float time)
    {
        foreach (var room in Rooms)
            room.Animate(time);
    }

    public SeasonRewardCardView? FindRoom(bool isPremium)
    {
        foreach (var room in Rooms)
            if (room.isPremium == isPremium)
                return room;
        return null;
    }

    protected static T Build<T>(SceneObject parent, Action<T, SceneObject> addRooms) where T : SeasonPassMilestoneItemViewBase, new()
    {
        var floor = parent.Child("floor").PinAt(new(0.5f, 1), SeasonHouseSizes.FloorSize);
        floor.Add<TextureLayer>();
        return floor.Add<T>(view =>
        {
            view.picture = floor.Picture(null, SeasonHouseSizes.FloorSize);
            view.picture.Object.FillParent();
            view.picture.Style = PictureStyle.Stretch;
            view.picture.Object.Add<TextureLayer>();
            var veil = floor.Child("night").FillParent();
            veil.Add<TextureLayer>();
            veil.AddBackground(darkness);
            view.darkOverlay = veil.Add<CanvasGroup>(static group => group.CatchesTouches = false);
            view.chain = floor.Child("chain").PinAt(new(0.5f, 1), new(ChainWidth, 0)).Rect!;
            view.chain.Object.AddBackground(new() { Fill = Colour.FromHex("8C97AD"), Border = 1, BorderColour = Colour.FromHex("3A4254"), Radius = 2 });
            addRooms(view, floor);
        });
    }
}

/// <summary>A normal floor with two rooms, one for the free reward and one for the premium reward. The level is written between them.</summary>
public sealed class SeasonPassMilestoneItemView : SeasonPassMilestoneItemViewBase
{
    /// <summary>Number of different floor pictures. Further floors use the same pictures again.</summary>
    const int Kinds = 5;

    public static readonly PooledTemplate<SeasonPassMilestoneItemViewBase> Template = new("floor",
        static parent => Build<SeasonPassMilestoneItemView>(parent, static (view, floor) =>
        {
            view.rooms = [SeasonRewardCardView.Build(floor, "free", new(-SeasonHouseSizes.RoomOffset, 4), SeasonHouseSizes.RoomSize),
                SeasonRewardCardView.Build(floor, "pass", new(SeasonHouseSizes.RoomOffset, 4), SeasonHouseSizes.RoomSize)];
            var sign = floor.Child("level").PinAt(new(0.5f), new(44, 34), new(0, -30));
            sign.AddBackground(Theme.Pill with { Radius = 12 });
            view.levelText = sign.Text("", Theme.TextOnGlass);
            view.levelText.Object.FillParent();
        }));

    SeasonRewardCardView[] rooms = [];
    Text levelText = null!;

    protected override ReadOnlySpan<SeasonRewardCardView> Rooms => rooms;

    public override void Initialize(SeasonPassMilestone milestone, string house, Action<SeasonRewardCardView> onRoomTapped)
    {
        base.Initialize(milestone, house, onRoomTapped);
        picture.Picture = Icons.Portrait($"{house.Replace("season_", "season_floor_")}_{(milestone.level - 1) % Kinds + 1}-room");
        levelText.Content = $"{milestone.level}";
        rooms[0].Fill(milestone, isPremium: false, onRoomTapped);
        rooms[1].Fill(milestone, isPremium: true, onRoomTapped);
    }
}

/// <summary>The cellar below the last floor, which contains the final reward of the season.</summary>
public sealed class SeasonPassLastMilestoneItemView : SeasonPassMilestoneItemViewBase
{
    const float Gift = 96;

    public static readonly PooledTemplate<SeasonPassMilestoneItemViewBase> Template = new("cellar",
        static parent => Build<SeasonPassLastMilestoneItemView>(parent, static (view, floor) =>
            view.rooms = [SeasonRewardCardView.Build(floor, "pass", default, SeasonHouseSizes.FloorSize - new Vector2(80, 20), Gift)]));

    SeasonRewardCardView[] rooms = [];

    protected override ReadOnlySpan<SeasonRewardCardView> Rooms => rooms;

    public override void Initialize(SeasonPassMilestone milestone, string house, Action<SeasonRewardCardView> onRoomTapped)
    {
        base.Initialize(milestone, house, onRoomTapped);
        picture.Picture = Icons.Portrait($"{house.Replace("season_", "season_cellar_")}-room");
        rooms[0].Fill(milestone, isPremium: true, onRoomTapped);
    }
}
