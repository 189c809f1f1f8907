namespace Vantor
{
    public static class PlayerInfoRequests
    {
        /// <summary>Sends the player's new name and picture. Shows no loading screen, so that the player can still tap the popup's buttons.</summary>
        public static Task<WebResult<PlayerInfoResponse>> PutUpdatePlayerData(PlayerInfoData playerInfo)
        {
            var request = new PutAPIWebRequest(EndpointType.PutUpdatePlayerInfo) { hasLoading = false };
            request.AddSerializeObjectBody(new PlayerInfoResponse { playerInfo = playerInfo });
            return request.Request<PlayerInfoResponse>();
        }

        /// <summary>Reports the finished tutorials to the server. If a report is lost, the next one contains the same tutorials again.</summary>
        public static Task<WebResult<PlayerTutorialResponse>> PostCheckFtueStep(List<TutorialStageType> stages)
        {
            var request = new PostAPIWebRequest(EndpointType.PostCheckFtueStep)
            {
                // a lost report shows no error
                canFail = true,
                Body = new CompletedTutorialStagesRequest { tutorialStagesType = stages },
            };
            return request.Request<PlayerTutorialResponse>();
        }
    }
}

namespace Vantor.RuntimeData
{
    public static class PlayerInfoExtensions
    {
        extension(PlayerInfoData info)
        {
            /// <summary>Sends a changed profile and applies the server's answer.</summary>
            public async Task<WebResult<PlayerInfoResponse>> UpdatePlayerInfo(PlayerInfoData changedInfo)
            {
                var avatarBeforeRequest = info.avatarIndex;
                var result = await PlayerInfoRequests.PutUpdatePlayerData(changedInfo);
                if (!result.TryGetResponse(out var response) || response.playerInfo is null)
                    return result;

                // if the player has chosen another picture since the request was sent, that picture is kept
                var newInfo = response.playerInfo;
                if (info.avatarIndex != avatarBeforeRequest)
                    newInfo.avatarIndex = info.avatarIndex;
                info.UpdateValues(newInfo);
                Send(new OnPlayerInfoIsChange(info));
                return result;
            }
        }
    }
}
