namespace Vantor;

/// <summary>The laundry's machine: a dirty item turns among brushes and foam, and loses its spots one by one.</summary>
public sealed class WashingMachine : WorkshopMachine
{
    const int MaxSpots = 12, MaxTries = 60;
    const float TurnSpeed = 0.9f;

    static readonly ParticleStyle
        foam = new()
        {
            Model = "soap_bubble",
            Rate = 9,
            MaxCount = 18,
            Lifetime = 1.9f,
            Area = new(0.8f, 0.1f, 0.5f),
            Speed = new(0, 0.28f, 0.05f),
            Spread = new(0.12f, 0.1f, 0.1f),
            Size = new(0.3f, 1, 0.5f),
        },
        steam = ParticleStyle.Smoke with
        {
            Model = "steam_puff",
            Burst = 12,
            Rate = 0,
            Lifetime = 1.3f,
            Area = new(0.8f, 0.1f, 0.6f),
            Speed = new(0, 0.9f, 0.1f),
            Spread = new(0.5f, 0.3f, 0.3f),
            Size = new(0.1f, 0.26f, 0),
        },
        gleam = ParticleStyle.Sparkles with { Burst = 14, MaxCount = 14, Area = new(0.7f, 0.6f, 0.5f), Speed = new(0, 0.4f, 0.2f), Size = new(0, 0.42f, 0) };

    readonly List<SceneObject> spots = [];
    ParticleEffect bubbles = null!, clouds = null!, shine = null!;

    protected override string ModelName => "laundry_machine";

    protected override void OnCreated()
    {
        base.OnCreated();
        bubbles = AddEffect(foam);
        clouds = AddEffect(steam);
        shine = AddEffect(gleam);
    }

    protected override void OnStateChanged(bool isFinished)
    {
        if (State == MachineState.Working)
            bubbles.Play();
        else
            bubbles.Stop();
        if (!isFinished)
            return;
        clouds.Play();
        ShowSpots(0);
    }

    protected override void OnItemAdded(RuntimeItemData item)
    {
        spots.Clear();
        if (State == MachineState.Working)
            AddSpots(ItemModel!);
    }

    /// <summary>Puts dirty spots on the surface of an item.</summary>
    void AddSpots(ModelView itemModel)
    {
        var (bounds, random) = (itemModel.Bounds, World.Random);
        for (var tries = 0; tries < MaxTries && spots.Count < MaxSpots; tries++)
        {
            var direction = Vector3.Normalize(new(random.NextSingle() * 2 - 1, random.NextSingle() * 1.3f - 0.3f, random.NextSingle() * 2 - 1.001f));
            var target = bounds.Centre + new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * bounds.Size * 0.7f;
            var ray = new Ray(target + direction * 2, -direction);
            if (itemModel.Intersect(ray) is not { } distance)
                continue;
            var spot = new SceneObject("spot", itemModel.Object)
            {
                Position = ray.At(distance),
                Rotation = Maths.LookAlong(direction) * Maths.FromAngles(new(90, 0, 0)),
                WorldScale = new(0.5f + random.NextSingle() * 0.4f),
            };
            spot.Add<ModelView>(static view => view.ModelName = "mud_spot");
            spots.Add(spot);
        }
    }

    protected override void ShowProgress(float progress)
    {
        ItemModel!.Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, (float)(World.Time.Now * TurnSpeed % Math.Tau));
        ShowSpots((int)MathF.Ceiling((1 - progress) * spots.Count));
    }

    void ShowSpots(int count)
    {
        for (var index = 0; index < spots.Count; index++)
            if (spots[index].ActiveSelf != index < count)
                spots[index].SetActive(index < count);
    }

    protected override void OnHoodOpening(RuntimeItemData item)
    {
        clouds.Play();
        if (ItemModel is not { } itemModel)
            return;
        itemModel.Object.LocalAngles = new(0, -24, 0);
    }

    protected override void OnItemVisible(RuntimeItemData item)
    {
        shine.Play();
        FlashItem();
    }
}
