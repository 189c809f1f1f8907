namespace Vantor.League;

/// <summary>A plinth in the league's hall. It holds an item, and its lamp is on while the item is there.</summary>
public sealed class LeaguePlinth : Component
{
    const float Top = 0.6f, Height = 2.6f, FallSeconds = 0.34f, FindSize = 0.86f;

    static readonly ParticleStyle dust =
        ParticleStyle.Dust with { Burst = 12, Area = new(0.7f, 0, 0.7f), Spread = new(1.1f, 0.3f, 1.1f), Size = new(0.12f, 0.26f, 0) };

    ModelView stand = null!;
    SceneObject? itemModel;
    SceneObject? ribbon;
    ParticleEffect dustEffect = null!;
    string shownItemId = "";

    public static LeaguePlinth Build(SceneObject place)
    {
        var one = place.Add<LeaguePlinth>();
        one.stand = new SceneObject("stand", place).Add<ModelView>(static view => view.ModelName = "pedestal");
        one.dustEffect = new SceneObject("dust", place) { LocalPosition = new(0, Top, 0) }.Add<ParticleEffect>(static particles =>
        {
            particles.PlaysOnEnable = false;
            particles.Style = dust;
        });
        return one;
    }

    /// <summary>Switches the lamp on or off. It stays on while the plinth holds an item.</summary>
    public void SetLamp(bool isOn) => stand.State = isOn || itemModel is not null ? "lit" : "";

    /// <summary>Puts an item on the plinth, or removes the current one if it is null.</summary>
    /// <param name="hasBonus">True if the item gets this week's bonus. The plinth then wears a ribbon.</param>
    /// <returns>True if a new item has been put there.</returns>
    public bool SetItem(RuntimeItemData? item, bool hasBonus, bool isAnimated)
    {
        if (shownItemId == (item?.playerItemId ?? ""))
            return false;
        shownItemId = item?.playerItemId ?? "";
        // the removed item may still be falling
        StopRoutine(nameof(Fall));
        itemModel?.Destroy();
        ribbon?.Destroy();
        (itemModel, ribbon) = (null, null);
        stand.State = "";
        if (item is null)
            return false;
        itemModel = new SceneObject("find", Object);
        itemModel.Add<ModelView>(view => view.ModelName = ModelLibrary.Content.Exists(item.itemConfigId) ? item.itemConfigId : "box_collection");
        var sides = itemModel.Get<ModelView>()!.Model.Bounds.Size;
        itemModel.LocalScale = new(FindSize / MathF.Max(sides.X, MathF.Max(sides.Y, sides.Z)));
        itemModel.LocalPosition = ItemModelFactory.GetPositionOnSurface(itemModel, Top);
        stand.State = "lit";
        if (hasBonus)
        {
            ribbon = new SceneObject("ribbon", Object) { LocalPosition = new(0, 0.36f, 0.47f) };
            ribbon.Add<ModelView>(static view => view.ModelName = "league_ribbon");
        }
        if (isAnimated)
            StartRoutine(nameof(Fall), Fall());
        return true;
    }

    IEnumerator Fall()
    {
        var rest = ItemModelFactory.GetPositionOnSurface(itemModel!, Top);
        stand.State = "";
        itemModel!.LocalPosition = rest + new Vector3(0, Height, 0);
        yield return itemModel.TweenLocalPosition(rest, FallSeconds, Ease.QuadIn);
        dustEffect.Play();
        dustEffect.Stop();
        HelperCore.TriggerAudio(AudioList.HAUL_ADD_ITEM);
        yield return itemModel.TweenLocalPosition(rest + new Vector3(0, 0.2f, 0), 0.12f, Ease.QuadOut);
        yield return itemModel.TweenLocalPosition(rest, 0.12f, Ease.QuadIn);
        stand.State = "lit";
    }

    protected override void OnDisabled()
    {
        if (itemModel is null)
            return;
        itemModel.LocalPosition = ItemModelFactory.GetPositionOnSurface(itemModel, Top);
        stand.State = "lit";
    }
}
