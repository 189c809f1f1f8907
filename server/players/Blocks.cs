using Vantor.RuntimeData;

namespace Vantor.Server;

/// <summary>Puts what an operation changed into its answer, as whole records: the client copies them as they are.</summary>
static class Blocks
{
    public static void Complete(object answer, Player player, ICollection<Type> changed, DateTime now)
    {
        if (answer is not GameResponseBase response)
            return;
        response.serverTime = now;
        Carry(ref response.playerMission);
        Carry(ref response.playerSurveys);
        Carry(ref response.extras);

        void Carry<T>(ref T? block) where T : class, new()
        {
            if (changed.Contains(typeof(T)))
                block = player.Get<T>();
        }
    }
}
