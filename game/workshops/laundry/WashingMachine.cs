namespace Vantor;

/// <summary>The laundry's machine: a dirty item turns among brushes and foam, and loses its spots one by one.</summary>
public sealed class WashingMachine : WorkshopMachine
{
    const int MaxSpots = 12, MaxTries = 60;
    const float TurnSpeed = 0.9f;

    static readonly ParticleStyle
        foamStyle = new()
        {
            ModelName = "soap_bubble",
            ParticlesPerSecond = 9,
            MaxParticleCount = 18,
            LifetimeSeconds = 1.9f,
            StartArea = new(0.8f, 0.1f, 0.5f),
            Speed = new(0, 0.28f, 0.05f),
            SpeedSpread = new(0.12f, 0.1f, 0.1f),
            SizeOverTime = new(0.3f, 1, 0.5f),
        },
        steamStyle = ParticleStyle.Smoke with
        {
            ModelName = "steam_puff",
            ParticlesAtStart = 10,
            ParticlesPerSecond = 0,
            LifetimeSeconds = 0.8f,
            StartArea = new(1.1f, 0.1f, 0.6f),
            Speed = new(0, 0.9f, 0.1f),
            SpeedSpread = new(0.9f, 0.3f, 0.3f),
            SizeOverTime = new(0.06f, 0.13f, 0),
        },
        gleamStyle = ParticleStyle.Sparkles with
        {
            ParticlesAtStart = 14,
            MaxParticleCount = 14,
            StartArea = new(0.7f, 0.6f, 0.5f),
            Speed = new(0, 0.4f, 0.2f),
            SizeOverTime = new(0, 0.42f, 0),
        };

    /// <summary>The angle at which an item faces the player, in degrees. It has this angle at the beginning and at the end of the work.</summary>
    const float ShownItemDegrees = -24;

    readonly List<SceneObject> dirtSpots = [];
    float itemAngle;
    ParticleEffect foamEffect = null!, steamEffect = null!, gleamEffect = null!;

    protected override string ModelName => "laundry_machine";

    protected override void OnCreated()
    {
        base.OnCreated();
        foamEffect = AddEffect(foamStyle);
        steamEffect = AddEffect(steamStyle);
        gleamEffect = AddEffect(gleamStyle);
    }

    protected override void OnStateChanged(bool hasJustFinished)
    {
        if (State == WorkshopMachineState.Working)
        {
            foamEffect.Object.SetActive(true);
            foamEffect.Play();
        }
        else
        {
            foamEffect.Stop();

            // the last dirt stays until the closing hood covers it, because the player must not see the clean item before the hood opens
            const float coveredFraction = 0.95f;
            CallLater(HoodCloseSeconds * coveredFraction, RemoveFoamAndDirt);
        }
    }

    /// <summary>Removes the last dirt, and the last foam, which would otherwise come through the closing hood.</summary>
    void RemoveFoamAndDirt()
    {
        if (State == WorkshopMachineState.Working)
            return;

        foamEffect.Object.SetActive(false);
        ShowDirtSpots(count: 0);
    }

    protected override void OnItemAdded(RuntimeItemData item)
    {
        dirtSpots.Clear();
        itemAngle = float.DegreesToRadians(ShownItemDegrees);
        if (State == WorkshopMachineState.Working)
            AddDirtSpots(ItemModel!);
    }

    /// <summary>Puts dirt spots on the surface of an item, where random rays from outside hit it. Rays that miss the item are ignored.</summary>
    void AddDirtSpots(ModelView itemModel)
    {
        var bounds = itemModel.WorldBounds;
        for (var tries = 0; tries < MaxTries && dirtSpots.Count < MaxSpots; tries++)
        {
            // the ray begins two metres away from the item, and aims at a random point near its centre
            var outwards = GetRandomDirection();
            var targetInItem = bounds.Centre + GetRandomOffset() * bounds.Size * 0.7f;
            var rayStart = targetInItem + outwards * 2;
            var ray = new Ray(rayStart, -outwards);
            if (itemModel.FindHitDistance(ray) is { } distance)
                dirtSpots.Add(AddDirtSpot(itemModel, ray.GetPoint(distance), outwards));
        }
    }

    /// <summary>Returns a random direction from an item to the outside. Most directions point a little upwards.</summary>
    Vector3 GetRandomDirection()
    {
        var random = World.Random;
        return Vector3.Normalize(new(random.NextSingle() * 2 - 1, random.NextSingle() * 1.3f - 0.3f, random.NextSingle() * 2 - 1.001f));
    }

    /// <summary>Returns a random distance from the centre, from -0.5 to 0.5 along each axis.</summary>
    Vector3 GetRandomOffset()
    {
        var random = World.Random;
        return new(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f);
    }

    /// <summary>Adds a dirt spot to the surface of an item.</summary>
    /// <param name="outwards">The direction in which the upper side of the spot faces.</param>
    SceneObject AddDirtSpot(ModelView itemModel, Vector3 position, Vector3 outwards)
    {
        // the model of a spot lies flat; this rotation raises it, so that its upper side faces forwards
        var raised = Maths.AnglesToRotation(new(90, 0, 0));
        var spot = new SceneObject("spot", itemModel.Object)
        {
            Position = position,
            Rotation = Maths.DirectionToRotation(outwards) * raised,
            WorldScale = new(0.5f + World.Random.NextSingle() * 0.4f),
        };
        spot.Add<ModelView>(static view => view.ModelName = "mud_spot");
        return spot;
    }

    /// <summary>Turns the item, and removes its dirt spots one by one.</summary>
    protected override void ShowProgress(float progress)
    {
        itemAngle = (itemAngle + World.Time.DeltaSeconds * TurnSpeed) % MathF.Tau;
        ItemModel!.Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, itemAngle);

        var remainingSpots = MathF.Ceiling((1 - progress) * dirtSpots.Count);
        ShowDirtSpots((int)remainingSpots);
    }

    void ShowDirtSpots(int count)
    {
        for (var index = 0; index < dirtSpots.Count; index++)
            dirtSpots[index].SetActive(index < count);
    }

    protected override void OnHoodOpening(RuntimeItemData item)
    {
        CallLater(SecondsUntilHoodIsAjar, steamEffect.Play);

        // the item has turned during the work, so its front must face the player again
        ItemModel?.Object.LocalEulerAngles = new(0, ShownItemDegrees, 0);
    }

    protected override void OnItemVisible(RuntimeItemData item)
    {
        gleamEffect.Play();
        FlashItem();
    }
}
