namespace Vantor;

/// <summary>A target at which tutorials can point: the player's first free lot.</summary>
public class LotTarget : TargetObject
{
    public override bool CanGetTarget() => GetTarget() is not null;

    public override SceneObject? GetTarget()
    {
        var freeLotId = GameData.Player.playerCity.GetFreeLotView();
        return GameData.City.GetLotView(freeLotId)?.Object;
    }

    public override void Release() { }
}
