namespace Vantor;

/// <summary>Tip that points at the map button in the city. It has the lowest priority, so it is shown when there is nothing else to do.</summary>
public class MapGameplayTip : TipComponent
{
    public override bool CheckActiveTip() => true;

    sealed class MapGameplayTipDefinition : ICityTipDefinition
    {
        public int TipOrder => 10;

        public TipComponent CreateTip(SceneObject owner)
        {
            var hand = owner.AddPointingHand(static () => World.Current.Scenes.FindObject("to the auctions"));
            return owner.Add<MapGameplayTip>(tip => tip.enableTipFeedbacks = hand);
        }
    }
}
