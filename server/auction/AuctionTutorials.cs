namespace Vantor.Server;

sealed class AuctionTutorials : IFeatureTutorials
{
    public IEnumerable<Tutorial> Tutorials =>
    [
        new(TutorialStageType.FirstAuction, 0, static playerEvent => playerEvent is AuctionFinishedEvent { AuctionId: "auction1_ftue" }),
        new(TutorialStageType.Map, 0, static playerEvent => playerEvent is AuctionFinishedEvent { AuctionId: not "auction1_ftue" }),
        new(TutorialStageType.Inspect, 0, static playerEvent => playerEvent is AuctionFinishedEvent { AuctionId: not "auction1_ftue" }),
        new(TutorialStageType.Haul, 0),
        new(TutorialStageType.PowerUpCalculator, 2),
        new(TutorialStageType.PowerUpKick, 3),
        new(TutorialStageType.PowerUpWallet, 4),
        new(TutorialStageType.GuessThePrice, 4),
        new(TutorialStageType.BidOrPass, 6),
        new(TutorialStageType.DutchAuction, 7),
        new(TutorialStageType.SneakPeek, 9),
        new(TutorialStageType.Big5, 9),
    ];

    public IEnumerable<FreeOperation> FreeOperations =>
        [new(TutorialFreeChargeType.HaulFinishAuctionHC, TutorialStageType.Haul, EndpointType.PostFinishAuction)];
}
