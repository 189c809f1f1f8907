namespace Vantor.Server;

sealed class TradingTutorials : IFeatureTutorials
{
    public IEnumerable<Tutorial> Tutorials =>
    [
        new(TutorialStageType.Pawnshop, 0, static playerEvent => playerEvent is PawnshopItemSoldEvent),
        new(TutorialStageType.FleaMarket, 8, static playerEvent => playerEvent is FleaMarketBargainMadeEvent),
    ];

    public IEnumerable<FreeOperation> FreeOperations =>
        [new(TutorialFreeChargeType.PawnshopHurryUp, TutorialStageType.Pawnshop, EndpointType.PostPawnshopHurryUpOffer)];
}
