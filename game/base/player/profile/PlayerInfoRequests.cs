namespace Vantor
{
    public static class PlayerInfoRequests
    {
        /// <summary>Changes the player's name and picture, without a loading screen: a tap on "Done" ends the writing, and must still reach its button.</summary>
        public static Task<WebResult<PlayerInfoResponse>> PutUpdatePlayerData(PlayerInfoData playerInfo)
        {
            var request = new PutAPIWebRequest(EndpointType.PutUpdatePlayerInfo) { hasLoading = false };
            request.AddSerializeObjectBody(new PlayerInfoResponse { playerInfo = playerInfo });
            return request.Request<PlayerInfoResponse>();
        }

        /// <summary>Says which lessons are learnt. Nobody waits for it: what didn't arrive is said again with the next report.</summary>
        public static Task<WebResult<PlayerTutorialResponse>> PostCheckFtueStep(List<TutorialStageType> stages) =>
            new PostAPIWebRequest(EndpointType.PostCheckFtueStep) { canFail = true, Body = new CheckFtueStepsRequest { tutorialStagesType = stages } }.Request<PlayerTutorialResponse>();
    }
}

namespace Vantor.RuntimeData
{
    public static class PlayerInfoExtensions
    {
        extension(PlayerInfoData info)
        {
            /// <summary>Sends a changed profile, and takes over what the server made of it.</summary>
            public async Task<WebResult<PlayerInfoResponse>> UpdatePlayerInfo(PlayerInfoData playerInfo)
            {
                var before = info.avatarIndex;
                var result = await PlayerInfoRequests.PutUpdatePlayerData(playerInfo);
                if (result.isSuccess && result.Result?.playerInfo is { } answer)
                {
                    // who has gone on to another picture meanwhile keeps that one
                    if (info.avatarIndex != before)
                        answer.avatarIndex = info.avatarIndex;
                    info.UpdateValues(answer);
                    Send(new OnPlayerInfoIsChange(info));
                }
                return result;
            }
        }
    }
}
