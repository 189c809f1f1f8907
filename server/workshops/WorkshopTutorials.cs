namespace Vantor.Server;

sealed class WorkshopTutorials : IFeatureTutorials
{
    public IEnumerable<Tutorial> Tutorials =>
    [
        new(TutorialStageType.College, 5, static playerEvent => playerEvent is ItemAppraisedEvent),
        new(TutorialStageType.Dismantle, 7, static playerEvent => playerEvent is MaterialsDismantledEvent),
        new(TutorialStageType.Assemble, 9, static playerEvent => playerEvent is VehicleBuiltEvent),
    ];

    public IEnumerable<FreeOperation> FreeOperations =>
    [
        new(TutorialFreeChargeType.CollegeHurryUp, TutorialStageType.College, EndpointType.PostCollegeHurryUpItem),
        new(TutorialFreeChargeType.DismantleItemHurryUp, TutorialStageType.Dismantle, EndpointType.PostDismantleItemHurryUp),
    ];
}
