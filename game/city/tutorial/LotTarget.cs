namespace Vantor;

/// <summary>Tutorial target that is the player's first free lot.</summary>
public class LotTarget : TargetObject
{
    public override bool CanGetTarget() => GetTarget() is not null;

    public override SceneObject? GetTarget() =>
        Containers.Get<RuntimeCityReferencesScriptable>().Data.GetLotView(Containers.Get<RuntimePlayerDataScriptable>().Data.playerCity.GetFreeLotView())?.Object;

    public override void Release() { }
}
