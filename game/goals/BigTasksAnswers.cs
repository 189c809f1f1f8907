namespace Vantor;

sealed class BigTasksAnswers : AnswerRecord<PlayerAuctionsBigTasksData>
{
    protected override void Update(PlayerAuctionsBigTasksData record) => Containers.Get<RuntimePlayerDataScriptable>().Data.playerAuctionsBigTasks = record;
}
