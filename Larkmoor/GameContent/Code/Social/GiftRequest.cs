/*
 * Describes a request for an item between two players, or the item sent in answer. It is made from
 * an item instance, built to go out, or loaded from a save. After loading, InitModel must run,
 * since the model and the date are not saved and are found again from ItemPath and
 * CreationTimeStr. Stamp keeps the date and its text in step, and IsAlive judges the age by the
 * date.
 */
using System.Globalization;
using Larkmoor.Models;
using Larkmoor.Services;
using Newtonsoft.Json;

namespace Larkmoor.Social;

public sealed partial class RequestsController
{
    /// <summary>Somebody asks for an item, or has sent one.</summary>
    [JsonObject(MemberSerialization.OptIn)]
    [TypeTag("GiftRequest")]
    public sealed class GiftRequest
    {
        [JsonProperty] public string FromID = "";
        [JsonIgnore] public string ToID = "";

        /// <summary>A file time, as text.</summary>
        [JsonProperty] public string CreationTimeStr = "";
        [JsonIgnore] public DateTime CreationDate;

        /// <summary>The item itself, for somebody who had asked for it.</summary>
        [JsonProperty] public bool IsAnswer;
        /// <summary>
        /// A request built to go out leaves instanceID empty, and so its ID as well.
        /// </summary>
        [JsonProperty] public string ItemPath = "", DisplayName = "", instanceID = "";
        [JsonIgnore] public ItemModel? ItemModel;
        [JsonIgnore] public bool isReceived, IsRemoved;

        public GiftRequest() { }

        public GiftRequest(string toId, ItemInstance item)
        {
            (ToID, FromID, ItemPath, instanceID) = (toId, item.CustomData["from"], item.CustomData["item"], item.InstanceId);
            IsAnswer = item.ItemId == "answer";
            Stamp(item.Purchased);
            ItemModel = CurrentGameState.Instance.GetModel<ItemModel>(ItemPath);
        }

        /// <summary>One that goes out.</summary>
        public GiftRequest(string sourceID, ItemModel item, bool isAnswer, string toId = "")
        {
            (FromID, ToID, ItemModel, ItemPath, IsAnswer) = (sourceID, toId, item, item.GetFullPath(), isAnswer);
            Stamp(TimeService.CurSystemTimeDTUTC);
        }

        public string ID => instanceID;
        public bool IsReceived => isReceived;
        public string NameToShow => string.IsNullOrEmpty(DisplayName) ? FromID : DisplayName;
        public string GetValue => ItemPath;
        public bool IsValid() => ItemModel is not null;
        public void Take() => isReceived = true;

        public bool IsAlive()
        {
            var age = Moments.SinceUTC(ref CreationDate);
            if (age == TimeSpan.Zero) Stamp(CreationDate);  // it may have lain ahead
            // Without settings the limit is 24 hours. It is exclusive: at 23.9 hours the request
            // is alive, at 24 it is not.
            return age.TotalHours < (CurrentGameState.Instance.GetModel<GameSettingsModel>("Settings.GameSettingsModel")?.GiftsRequestLifetime ?? 24);
        }

        /// <summary>Finds the item again, after loading.</summary>
        public void InitModel()
        {
            ItemModel = CurrentGameState.Instance.GetModel<ItemModel>(ItemPath);
            // Text that is no number leaves CreationDate as it was, and so does a negative one,
            // for which FromFileTimeUtc would throw.
            if (long.TryParse(CreationTimeStr, CultureInfo.InvariantCulture, out var time) && time >= 0) CreationDate = DateTime.FromFileTimeUtc(time);
        }

        /// <summary>
        /// The invariant culture matches the one InitModel parses with, so the text reads back
        /// whatever the player's language.
        /// </summary>
        private void Stamp(DateTime time) => (CreationDate, CreationTimeStr) = (time, time.ToFileTimeUtc().ToString(CultureInfo.InvariantCulture));
    }
}
